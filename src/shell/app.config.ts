import { type ApplicationConfig, ErrorHandler, type Provider, provideBrowserGlobalErrorListeners } from '@angular/core';
import { REMOVE_STYLES_ON_COMPONENT_DESTROY } from '@angular/platform-browser';
import { MSG_PUSH, PAGE_NAVIGATE } from '../core/app.service';
import { Environment } from '../core/environment';
import { MsgPushService } from '../device/msg-push.service';
import { AppGlobalErrorhandler } from './global-error-handler';
import { PageNavigateService } from './navigation/page-navigate.service';
import { provideAppRouting } from './routes/app-routing';

const errorHandler: Provider[] = Environment.isEnableCatchGloableError
  ? [{ provide: ErrorHandler, useClass: AppGlobalErrorhandler }]
  : [];

export const appConfig: ApplicationConfig = {
  providers: [
    // A detail that opens again would have its styles read, and the whole page styled, once more.
    { provide: REMOVE_STYLES_ON_COMPONENT_DESTROY, useValue: false },
    provideAppRouting(),
    { provide: MSG_PUSH, useExisting: MsgPushService },
    { provide: PAGE_NAVIGATE, useExisting: PageNavigateService },
    errorHandler,
    provideBrowserGlobalErrorListeners(),
  ],
};
