import { bootstrapApplication } from '@angular/platform-browser';
import { AppComponent } from './shell/app.component';

bootstrapApplication(AppComponent).catch((error) => console.error(error));
