import type { Routes } from '@angular/router';

/** A build for development or tests has the demonstration screens in this place, see angular.json. */
export const EXTRA_ROUTES: Routes = [];
