import { StringUtil } from '../../utility/string-util';
import { SidePanel } from '../side-panel';
import { EditorAreaBase } from './editor-area-base';

/** An area of fields in a side panel. The editors are made at the first opening. */
export abstract class DrawerBase<Values extends object> extends EditorAreaBase<Values> {
  private readonly panel: SidePanel;
  private onCloseDrawer?: () => void;

  constructor(element: HTMLElement) {
    super(element);
    this.panel = new SidePanel(element, StringUtil.random(), { onHidden: () => this.onCloseDrawer?.() });
  }

  /** For a drawer that has to load something before its first opening. */
  init(): Promise<void> {
    return Promise.resolve();
  }

  bindCloseDrawer(handler: (drawer: this) => void, scope: unknown = this): void {
    this.onCloseDrawer = () => handler.call(scope, this);
  }

  getIsOpened(): boolean {
    return this.panel.getIsOpen();
  }

  open(): void {
    this.panel.open();
    void this.createControls();
  }

  close(): void {
    this.panel.close();
  }

  override destroy(): void {
    super.destroy();
    this.panel.destroy();
  }
}
