/** A line drawing in a box of 24: `body` is filled while its tab is active, `lines` lie on top. */
interface TabIcon {
  /**
   * SVG path data in the units of the box. Each `M` starts a new outline, so one string can hold
   * several, as in LOGISTICS.
   */
  body: string;
  /**
   * Left out where the body is the whole drawing, as in MY, so a reader has to expect undefined.
   */
  lines?: string;
}

const MESSAGE: TabIcon = {
  body: 'M6 4.5h12a2.5 2.5 0 0 1 2.5 2.5v7a2.5 2.5 0 0 1-2.5 2.5h-6.5L7 20v-3.5H6A2.5 2.5 0 0 1 3.5 14V7A2.5 2.5 0 0 1 6 4.5z',
  lines: 'M8 9h8M8 12.3h5',
};
/**
 * The circle is two half arcs, 17 down and 17 back up, because an arc that ends where it starts
 * draws nothing.
 */
const DEAL: TabIcon = {
  body: 'M12 3.5a8.5 8.5 0 1 1 0 17 8.5 8.5 0 0 1 0-17z',
  lines: 'M7.5 10.3h9L14 7.8M16.5 13.7h-9l2.5 2.5',
};
const REPERTORY: TabIcon = {
  body: 'M3.5 9.6 12 4l8.5 5.6V20h-17z',
  lines: 'M8 20v-6.8h8V20M8 16.6h8',
};
const LOGISTICS: TabIcon = {
  body: 'M2.5 6h11.3v10.7H2.5zM13.8 9.4h3.9l3.8 3.9v3.4h-7.7z',
  lines: 'M4.7 17.2a2.3 2.3 0 1 0 4.6 0 2.3 2.3 0 0 0-4.6 0M14.7 17.2a2.3 2.3 0 1 0 4.6 0 2.3 2.3 0 0 0-4.6 0',
};
const CERTIFICATION: TabIcon = {
  body: 'M12 3.3l7.5 2.8v5.4c0 4.5-3.1 7.6-7.5 9.2-4.4-1.6-7.5-4.7-7.5-9.2V6.1z',
  lines: 'M8.6 12l2.5 2.5 4.4-4.8',
};
const MY: TabIcon = {
  body: 'M12 3.8a4.1 4.1 0 1 1 0 8.2 4.1 4.1 0 0 1 0-8.2zM4.2 20.2c.3-3.7 3.4-5.7 7.8-5.7s7.5 2 7.8 5.7z',
};
/**
 * The walls are left open at the top, which a fill closes by itself. The three arcs of the edge
 * run from x 21 over 15 and 9 to 3.
 */
const SHOP: TabIcon = {
  body: 'M4.5 10V20h15V10M4.7 4h14.6l1.7 5.2a3 3 0 0 1-6 0 3 3 0 0 1-6 0 3 3 0 0 1-6 0z',
  lines: 'M9.7 20v-5.2h4.6V20',
};
const RESOURCE: TabIcon = {
  body: 'M12 3.4l8 4.4v8.4l-8 4.4-8-4.4V7.8z',
  lines: 'M4.5 8.2 12 12.3l7.5-4.1M12 12.3v8',
};
const DIRECTORY: TabIcon = {
  body: 'M7 3.5h11A1.5 1.5 0 0 1 19.5 5v14a1.5 1.5 0 0 1-1.5 1.5H7A1.5 1.5 0 0 1 5.5 19V5A1.5 1.5 0 0 1 7 3.5z',
  lines: 'M3.8 8.2h3.4M3.8 12h3.4M3.8 15.8h3.4M10.5 9.3h5.3M10.5 12.7h5.3',
};

/** By the icon class of the quiet state. */
export const TAB_ICONS: Record<string, TabIcon> = {
  iconicon_message: MESSAGE,
  iconicon_deal: DEAL,
  iconicon_repertory: REPERTORY,
  iconicon_logistics: LOGISTICS,
  iconicon_rz_default: CERTIFICATION,
  iconicon_my: MY,
  icon2_tab_shop: SHOP,
  icon2_tab_resource: RESOURCE,
  icon2_tab_directory: DIRECTORY,
};
