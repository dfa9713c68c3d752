import { bootstrapApplication } from '@angular/platform-browser';
import { AppComponent } from './shell/app.component';
import { provideAppRouting } from './shell/routes/app-routing';

bootstrapApplication(AppComponent, { providers: [provideAppRouting()] }).catch((error) => console.error(error));
