import { bootstrapApplication } from '@angular/platform-browser';
import { LoginManager } from './account/login-manager';
import { Environment } from './core/environment';
import { AppComponent } from './shell/app.component';
import { appConfig } from './shell/app.config';

// What the last run has cached may be older than what the servers know now.
if (Environment.production) LoginManager.Instance.clearCache(false, false);

bootstrapApplication(AppComponent, appConfig).catch((error) => console.error(error));
