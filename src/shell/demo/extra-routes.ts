/*
 * Lists the demo routes: those of other folders, real screens under addresses of their own, and
 * the small pages that exercise the back rules. Screens are imported when their route opens, so
 * listing them here doesn't load them at the start. Guards prepare what two of the real screens
 * expect to find, and the route data tells the navigation code which back rule and screen id
 * apply.
 */
import { inject } from '@angular/core';
import type { Routes } from '@angular/router';
import { ATTACH_DEMO_ROUTES } from '../../attach/demo/attach-demo.routes';
import { ports } from '../../core/ports';
import { WechatShell } from '../../device/wechat-shell';
import { SCREEN_DEMO_ROUTES } from '../../framework/demo/screen-demo.routes';
import { DEMO_ROUTES } from '../../framework/ui/demo/demo.routes';
import { AppService } from '../../navigation/app.service';
import { ASKS_TO_LEAVE, BACK, DETAIL, FORM } from '../../navigation/back-rules';
import { SCREEN_ID } from '../../navigation/page-reuse-strategy';
import { RouteLeaveGuard } from '../../navigation/route-leave.guard';

/** A deployment for WeCom sets its script kit up on a page of its own, before the client starts. */
const allowWeComKit = async () => {
  // The flags must be on the shared instance before the initialisation below runs. The guard is
  // awaited, so the screen isn't created until both are done.
  Object.assign(WechatShell.Instance, { isInitSuccess: true, isWeComJSSDKInit: true });
  await ports.initAppAfterAgreeUserAgreement();
  return true;
};

/** The first form of the report takes the items of a bill from memory. */
const handItemsOver = () => {
  // `inject` works here because the router runs guards in an injection context; it has to be
  // called synchronously.
  const appService = inject(AppService);
  // Runs ahead of the form's creation, so the form finds the items in the service from its first
  // moment. They exist in memory only and don't survive a reload.
  appService.setReportCarBillDetailDatal(appService.getTempShareData());
  return true;
};

/**
 * The router takes the first route that matches, so an entry in one of the spread lists wins over
 * one with the same path below.
 */
export const EXTRA_ROUTES: Routes = [
  ...DEMO_ROUTES,
  ...SCREEN_DEMO_ROUTES,
  ...ATTACH_DEMO_ROUTES,
  {
    path: 'demo/oa/detailv2/:id',
    canActivate: [allowWeComKit],
    loadComponent: () => import('../../oa/oa-detail-v2/oa-detail-v2.component').then((m) => m.OADetailV2Component),
    data: { [BACK]: DETAIL, [SCREEN_ID]: 'app-oa-detail-v2' },
  },
  {
    path: 'demo/addresses',
    loadComponent: () => import('./addresses.component').then((m) => m.AddressesComponent),
  },
  {
    path: 'demo/reportcarno/:type/:id',
    data: { [BACK]: FORM },
    canActivate: [handItemsOver],
    loadComponent: () =>
      import('../../logistics/public-reportcarno/public-reportcarno.component').then(
        (m) => m.PublicReportCarNoComponent,
      ),
  },
  {
    // With rows that other builds have.
    path: 'demo/my',
    loadComponent: () => import('../../workbench/my/my.component').then((m) => m.MyComponent),
    data: {
      [SCREEN_ID]: 'app-my',
      showConfig: {
        isShowPageHeader: true,
        isCheckVersion: true,
        isShowAboutUS: true,
        isShowMyMsg: true,
      },
    },
  },
  {
    path: 'demo/msglist',
    // The list also opens at `demo/home/transaction`, with the same screen id but another back
    // rule, so one component serves to compare the two.
    loadComponent: () => import('./demo-list.component').then((m) => m.DemoListComponent),
    data: { [SCREEN_ID]: 'app-demo-list' },
  },
  {
    path: 'demo/reportcarnov2',
    data: { [BACK]: FORM },
    // The form's refusal in `onPageLeave` needs a guard on the route to ask for it; the back rule
    // alone covers only the history.
    loadComponent: () => import('./demo-form.component').then((m) => m.DemoFormComponent),
    canDeactivate: [RouteLeaveGuard],
  },
  {
    path: 'demo/follow',
    loadComponent: () => import('../../account/demo/sign-in-demo.component').then((m) => m.SignInDemoComponent),
  },
  {
    path: 'demo/update',
    loadComponent: () => import('./demo-update.component').then((m) => m.DemoUpdateComponent),
  },
  {
    path: 'demo/home/transaction',
    loadComponent: () => import('./demo-list.component').then((m) => m.DemoListComponent),
    data: { [BACK]: ASKS_TO_LEAVE, [SCREEN_ID]: 'app-demo-list' },
  },
  {
    path: 'demo/addcarno/:id',
    // The id is part of the address but not of the screen id: `/demo/addcarno/1` and
    // `/demo/addcarno/2` are two addresses of one screen.
    loadComponent: () => import('./demo-detail.component').then((m) => m.DemoDetailComponent),
    data: { [BACK]: FORM, [SCREEN_ID]: 'app-demo-detail' },
  },
];
