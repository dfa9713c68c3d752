/*
 * Binds five exported guard names to one function that answers true to every navigation.
 */
import type { CanActivateFn } from '@angular/router';

const allow: CanActivateFn = () => true;

export const LoginGuard = allow;
export const TestLoginGuard = allow;
export const H5LoginGuard = allow;
export const ThirdPartAccountGuard = allow;
export const PluginAccountGuard = allow;
