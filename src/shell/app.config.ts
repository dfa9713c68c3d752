/*
 * Gathers the providers the application starts with: routing, the push service behind its token,
 * and the handling of errors.
 */
import { type ApplicationConfig, ErrorHandler, type Provider, provideBrowserGlobalErrorListeners } from '@angular/core';
import { REMOVE_STYLES_ON_COMPONENT_DESTROY } from '@angular/platform-browser';
import { Environment } from '../core/environment';
import { MSG_PUSH } from '../navigation/app.service';
import { MsgPushService } from '../workbench/msg-push.service';
import { AppGlobalErrorhandler } from './global-error-handler';
import { provideAppRouting } from './routes/app-routing';

/**
 * When empty, Angular's own ErrorHandler stays in place, and the global listeners below report to
 * that one. With useExisting further down, the token and the class share a single instance.
 */
const errorHandler: Provider[] = Environment.isEnableCatchGloableError
  ? [{ provide: ErrorHandler, useClass: AppGlobalErrorhandler }]
  : [];

export const appConfig: ApplicationConfig = {
  providers: [
    // A detail that opens again would have its styles read, and the whole page styled, once more.
    { provide: REMOVE_STYLES_ON_COMPONENT_DESTROY, useValue: false },
    provideAppRouting(),
    { provide: MSG_PUSH, useExisting: MsgPushService },
    errorHandler,
    provideBrowserGlobalErrorListeners(),
  ],
};
