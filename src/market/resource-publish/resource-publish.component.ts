/*
 * Lets a company edit the offers of one of its shops and save or publish them. Shops are loaded
 * first, then the chosen shop's offers, which become rows that single and batch edits replace in
 * dataList. A save turns the rows back into details, reads what the service has now, and goes on
 * only if that is the list known here, the same as the new one, or one that the user agrees to
 * overwrite. The inherited life and isLeft tell whether something is being sent and whether the
 * user has gone.
 */
import { Component, computed, type OnDestroy, type OnInit, signal, viewChild } from '@angular/core';
import { UserAccess } from '../../account/user-access';
import { UserService } from '../../account/user.service';
import { DEFAULT_USER_PHOTO } from '../../core/default-user-photo';
import { SystemConfig } from '../../core/system-config';
import { DetailPageBase } from '../../framework/detail-page-base';
import { UNTAKEN } from '../../framework/fields/field-form';
import { FilterPanelComponent } from '../../framework/filter-panel/filter-panel.component';
import { PullDirective } from '../../framework/detail-frame/pull.directive';
import { LOST } from '../../framework/form-page';
import { GoodsNameComponent } from '../../framework/goods-name/goods-name.component';
import { LoadStateComponent } from '../../framework/load-state/load-state.component';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';
import { RecordLoader } from '../../framework/record-loader';
import { ShareBoxComponent } from '../../framework/share-box/share-box.component';
import { whenOpenedAgain } from '../../framework/shown-again';
import { dial } from '../../framework/telephone/dial';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { ui } from '../../framework/ui/ui';
import type { Sent } from '../../navigation/form-life';
import { DateUtil } from '../../utility/date-util';
import { objectionToFigure } from '../../utility/figures';
import { ChoiceButtonComponent } from '../choice-button/choice-button.component';
import { isPicture, MarketingImageService } from '../../partners/marketing-image.service';
import { offerName } from '../../partners/offer-name';
import {
  BATCH_WAYS,
  changeTicked,
  makeRow,
  needsAmount,
  isSameList,
  newKey,
  objectionTo,
  type ResourceDetail,
  type ResourceEditRow,
  toDetail,
  toRow,
} from './offer-rows';
import { readOffers, readShops, saveOffers } from './own-shop';
import { FIGURE_FIELDS, NAME_FIELDS, ResourceItemEditPanel } from './resource-item-edit-panel';

/**
 * Its empty value is the one storeValue starts with, so the choice has a text before a shop is
 * chosen.
 */
const NO_SHOP = { value: '', text: '请选择' };
const PHOTO_SIZE = 90;
/**
 * How long movedRow keeps the row that was moved up.
 */
const HIGHLIGHT_MS = 50;
/**
 * The entry of BATCH_WAYS that is chosen at the start.
 */
const BASE_PRICE = '1';

/** The company's own offers: written row by row or changed together, saved for later or published. */
@Component({
  selector: 'app-resource-publish',
  imports: [
    ChoiceButtonComponent,
    FilterPanelComponent,
    GoodsNameComponent,
    LoadStateComponent,
    PageHeaderComponent,
    PullDirective,
    ShareBoxComponent,
    TouchClickDirective,
  ],
  templateUrl: './resource-publish.component.html',
  styleUrl: './resource-publish.component.css',
})
export class ResourcePublishComponent extends DetailPageBase implements OnInit, OnDestroy {
  protected readonly shops = new RecordLoader(async () => {
    const shops = await readShops();
    // Values become texts because onStore compares them strictly and the service calls take a
    // text: 7 becomes '7'. Null stays null, so that a failed reading isn't mistaken for a company
    // without shops.
    return shops?.map(({ value, text }) => ({ value: String(value), text })) ?? null;
  });
  protected readonly shopChoices = computed(() => [NO_SHOP, ...(this.shops.record() ?? [])]);
  /**
   * Empty as long as no shop is chosen; saving and publishing then stop with a hint.
   */
  protected readonly storeValue = signal('');

  /** The chosen shop's list. Only with it may the rows replace what the service has. */
  protected readonly offers = new RecordLoader(async () => (this.storeValue() ? readOffers(this.storeValue()) : []));
  /**
   * Rows are replaced, not altered: the handlers find a row by object identity and put a new
   * object in its place. A row held from before such a change matches nothing any more, though its
   * key is the same.
   */
  protected readonly dataList = signal<readonly ResourceEditRow[]>([]);
  /** The list as it was read or saved last. */
  private known: readonly ResourceDetail[] = [];

  protected readonly AllChecked = signal(false);
  protected readonly batchWays = BATCH_WAYS;
  protected readonly batchValue = signal(BASE_PRICE);
  protected readonly hasAmount = computed(() => needsAmount(this.batchValue()));
  /**
   * A sign alone is no amount: until digits follow, the ways that need one are turned down with a
   * message.
   */
  protected readonly inputValue = signal('+');
  /** So often have the prices of the ticked rows been changed. */
  protected readonly batches = signal(0);
  protected readonly movedRow = signal<ResourceEditRow | null>(null);

  protected readonly panel = new ResourceItemEditPanel(() => this.onPanelSave());
  protected readonly nameFields = NAME_FIELDS;
  protected readonly figureFields = FIGURE_FIELDS;
  /** None while a new row is written. */
  protected readonly editedRow = signal<ResourceEditRow | null>(null);

  /**
   * The default picture serves until share has got a real photo, which then stays for later
   * shares.
   */
  private shareImage = DEFAULT_USER_PHOTO;
  private readonly shareBox = viewChild.required(ShareBoxComponent);

  constructor() {
    super('resource-publish');
    // What was refused for an ended login; rows that are there may hold changes.
    whenOpenedAgain(() => !(this.shops.record() && this.offers.record()) && void this.reload());
  }

  ngOnInit(): void {
    // Without the right nothing is loaded; the user gets the message and goes back.
    if (!UserService.Instance.getUserAccessAddResource()) {
      ui.alert('您未授权访问该应用', () => this.onGoBack());
      return;
    }
    void this.loadShops();
  }

  ngOnDestroy(): void {
    this.shops.end();
    this.offers.end();
  }

  // ---- shops and their rows -----------------------------------------------------------------------------------------

  protected readonly loadShops = async (): Promise<void> => {
    if (!(await this.shops.load())) return;
    const [first] = this.shops.record() ?? [];
    // The first shop is chosen without a question, so its offers follow at once.
    if (first) return this.onStore(first.value);
    // Reached only if the shops were read and there are none; a failed reading has returned above.
    const text = `您尚未开通商铺，请联系\n${SystemConfig.servicePhone}开通`;
    ui.modal({ text, buttons: [{ text: '取消' }, { text: '拨号', onClick: () => dial(SystemConfig.servicePhone) }] });
  };

  protected async onStore(storeId: string): Promise<void> {
    if (storeId === this.storeValue()) return;
    // Asked only when one shop is left for another. With no shop chosen yet nothing is given up,
    // as the rows written so far are kept.
    if (this.storeValue() && !(await this.life.mayGiveUp('切换店铺'))) return;
    // Rows that were written before there was a shop go to the first one.
    if (this.storeValue()) this.dataList.set([]);
    // Must be set before readAnew, since the loader of the offers takes the shop from this signal.
    this.storeValue.set(storeId);
    this.subject.set(this.shopChoices().find(({ value }) => value === storeId)?.text ?? '');
    await this.readAnew();
  }

  /** Rows that were added meanwhile stay behind those of the shop. */
  private async readAnew(): Promise<boolean> {
    // The rows are looked up after the wait, so those added during the request are among them.
    // Call this only while the list holds no rows of the shop, as the ones read are put in front
    // and would appear twice.
    return (await this.offers.loadAnew()) && this.take(this.offers.record()!, this.dataList());
  }

  private take(details: readonly ResourceDetail[], added: readonly ResourceEditRow[]): true {
    // What mayReplace later compares with the service's list to notice somebody else's change.
    this.known = details;
    this.life.fill(() => this.dataList.set([...details.map(toRow), ...added]));
    return true;
  }

  /** In place of what was written here. */
  private takeInstead(details: readonly ResourceDetail[]): void {
    this.take(details, []);
    this.life.goOn();
  }

  private getDetails(): ResourceDetail[] {
    return this.dataList().map(toDetail);
  }

  protected override getDraft(): unknown {
    // Rows count in the form in which they are sent, without key and tick, so ticking a row
    // doesn't change the draft. The amount and what is still in the panel belong to it too.
    return [this.getDetails(), this.inputValue(), this.panel.getUntaken()];
  }

  protected readonly retry = (): Promise<boolean> => this.readAnew();

  protected readonly reload = async (): Promise<void> => {
    // Takes up loading where it stopped. Without shops it starts from the beginning; without
    // offers it reads them and keeps the rows written here; with both, the list read replaces the
    // rows.
    if (!this.shops.record()) return this.loadShops();
    if (!this.offers.record()) return void (await this.readAnew());
    // A failure leaves the rows as they are and only tells why, unless the user has already gone.
    if (await this.offers.load()) this.takeInstead(this.offers.record()!);
    else if (!this.isLeft) ui.toast(this.offers.failure());
  };

  protected readonly nameOf = (row: ResourceEditRow): string => offerName(toDetail(row));

  // ---- one row ------------------------------------------------------------------------------------------------------

  protected onAdd(): void {
    // Null is what makes onPanelSave append a row instead of replacing one.
    this.editedRow.set(null);
    this.panel.openNew();
  }

  protected onEdit(row: ResourceEditRow): void {
    this.editedRow.set(row);
    this.panel.openRow(row);
  }

  protected onPanelSave(): void {
    this.blurActiveElement();
    const old = this.editedRow();
    const values = this.panel.getItem();
    // The panel stays open, with all that has been typed.
    const priceObjection = objectionToFigure('价格', values.price, '元');
    // Has to stop here, because makeRow would turn a price it can't read into 0.
    if (priceObjection) return ui.toast(priceObjection);
    const objection = objectionTo(values);
    if (objection) ui.toast(objection);
    else if (old) this.replace(old, makeRow(values, old));
    else this.dataList.update((rows) => [...rows, makeRow(values)]);
    // The texts have gone into the list, which matters to onSave and onPublish: they ask for a
    // confirmation while the panel holds something untaken.
    if (!objection) this.panel.noteTaken();
    if (old) this.panel.close();
    else if (!objection) ui.toast('已添加');
  }

  protected onDelete(row: ResourceEditRow): void {
    ui.confirm('确认删除本条明细？', () => this.dataList.update((rows) => rows.filter((one) => one !== row)));
  }

  protected onCopy(row: ResourceEditRow): void {
    // The copy comes right behind its original and takes over all its values, tick included. It
    // needs a key of its own, as the key tells rows apart.
    this.dataList.update((rows) => rows.flatMap((one) => (one === row ? [row, { ...row, key: newKey() }] : [one])));
  }

  protected onLook(row: ResourceEditRow): void {
    // A hidden row stays in the list and is sent along, with IsVisible false.
    this.replace(row, { ...row, isLook: !row.isLook });
  }

  protected onMoveUp(row: ResourceEditRow): void {
    const rows = [...this.dataList()];
    const index = rows.indexOf(row);
    if (index === 0) return ui.toast('已经置顶，无法上移');
    // Puts two rows back in reverse order: in [a, b, c], moving c gives index 2, and the two
    // places from 1 on become c, b.
    rows.splice(index - 1, 2, row, rows[index - 1]);
    this.dataList.set(rows);
    this.movedRow.set(row);
    setTimeout(() => this.movedRow.set(null), HIGHLIGHT_MS);
  }

  private replace(old: ResourceEditRow, row: ResourceEditRow): void {
    this.dataList.update((rows) => rows.map((one) => (one === old ? row : one)));
  }

  // ---- several rows -------------------------------------------------------------------------------------------------

  protected onCheck(row: ResourceEditRow): void {
    this.replace(row, { ...row, checked: !row.checked });
    // Taking away one tick switches the common one off, and setting the last missing one switches
    // it on.
    this.AllChecked.set(this.dataList().every(({ checked }) => checked));
  }

  protected onCheckAll(): void {
    // Switched first, because the rows below take their tick from the new value.
    this.AllChecked.update((isOn) => !isOn);
    this.dataList.update((rows) => rows.map((row) => ({ ...row, checked: this.AllChecked() })));
  }

  protected onBatch(): void {
    // Null comes only from an amount that is no number; the ways to show, hide or delete rows
    // don't read it.
    const rows = changeTicked(this.dataList(), this.batchValue(), this.inputValue());
    if (!rows) return ui.toast(`金额“${this.inputValue()}”不是有效数字`);
    // Looked for in the result before it is taken over, so one bad row stops the whole batch. With
    // base 380, difference 20 and "-500" on the base, the price would be -120 + 20 = -100, and
    // nothing changes.
    const negative = rows.find(({ checked, PriceText }) => checked && PriceText < 0);
    if (negative) ui.alert(`${negative.ProductText}/${negative.SpecificationText}的价格会低于0，未作修改`);
    else {
      this.dataList.set(rows);
      this.batches.update((count) => count + 1);
    }
  }

  // ---- save and publish ---------------------------------------------------------------------------------------------

  protected onSave(): void {
    if (!this.storeValue()) return ui.alert('请选择店铺');
    // Texts still in the panel aren't part of the list and would not be saved, so the user is
    // asked first.
    if (!this.panel.getUntaken()) return void this.save(false);
    ui.confirm(`${UNTAKEN}仍要保存吗？`, () => void this.save(false));
  }

  protected onPublish(): void {
    if (!this.storeValue()) return ui.alert('请选择店铺');
    const untaken = this.panel.getUntaken() ? UNTAKEN : '';
    // Publishing asks in any case; the note about untaken texts is only put in front.
    ui.confirm(`${untaken}您确定要发布全部可见资源吗？`, () => void this.save(true));
  }

  private async save(isPublish: boolean): Promise<void> {
    // A second tap while the first is under way does nothing.
    if (this.life.isSending()) return;
    const end = await this.life.send(() => this.trySave(isPublish));
    if (end !== 'done') return;
    this.life.goOn();
    if (this.isLeft) this.dropKept();
  }

  private async trySave(isPublish: boolean): Promise<Sent> {
    const word = isPublish ? '发布' : '保存';
    // Fixed before readStored, which may itself bring the shop's rows into the list. Two rows
    // written here and 30 just read make 32, more than the 2 held here, so the save stops and the
    // user sees the whole list first.
    const details = this.getDetails();
    const stored = await ui.busy(this.readStored());
    if (!stored) this.tellRefused(`${word}失败：未能读取现有资源，请稍候再试`);
    else if (this.dataList().length > details.length) this.tellRefused(`店铺现有的资源刚刚读取到，请核对后再${word}`);
    else if (details.length === 0) this.tell(`没有需要${word}的数据`);
    else if (await this.mayReplace(stored, details, word)) return this.send(isPublish, details, word);
    return 'refused';
  }

  /** The list replaces all that the service has: rows that were never read would be lost. */
  private async readStored(): Promise<ResourceDetail[] | null> {
    if (!this.offers.record() && !(await this.readAnew())) return null;
    // Asked for again even if the offers were read before, since they may have changed since then.
    return readOffers(this.storeValue());
  }

  /** A colleague's newer list is only replaced by somebody who knows of it. */
  private async mayReplace(stored: ResourceDetail[], details: ResourceDetail[], word: string): Promise<boolean> {
    // Free to go on if the service still has the list known here, or already has the very one to
    // be saved.
    if ([this.known, details].some((list) => isSameList(list, stored))) return true;
    const news = '您打开之后，已有人修改过资源清单';
    // Nobody is there to answer a question, so the colleague's list stays.
    if (this.isLeft) {
      this.tellRefused(`${word}失败：${news}`);
      return false;
    }
    // Each way out of the dialog must settle this promise, dismissal included; otherwise the save
    // would wait forever. Only the first answer counts.
    return new Promise((resolve) => {
      const answer = (isFree: boolean) => () => resolve(isFree);
      const takeTheirs = () => {
        // Makes the newer list the known one as well, so the next save isn't stopped by the same
        // change.
        this.takeInstead(stored);
        resolve(false);
      };
      const buttons = [
        { text: `仍要${word}`, onClick: answer(true) },
        { text: '放弃我的修改，读取最新清单', onClick: takeTheirs },
        { text: '取消', onClick: answer(false) },
      ];
      ui.modal({ text: `${news}。继续${word}会覆盖他的修改。`, buttons, onDismiss: answer(false) });
    });
  }

  /** Whether it is known to be done. */
  private async send(isPublish: boolean, details: ResourceDetail[], word: string): Promise<Sent> {
    // Kept before the wait, so that the check after a lost answer reads the same shop that was
    // written to.
    const storeId = this.storeValue();
    const outcome = await ui.busy(saveOffers(storeId, isPublish, details));
    if (outcome === 'failed') {
      if (this.isLeft) this.tellRefused(`${word}失败`);
      else ui.toast(`${word}失败`);
      return 'refused';
    }
    // Also announced when the answer was lost, because the offers may have been published all the
    // same.
    if (isPublish) this.appService.announceMission({ commond: 'offerspublished' });
    if (outcome === 'lost') {
      this.tellRefused(LOST);
      const stored = await readOffers(storeId);
      // If the service turns out to have the new list, it becomes the known one. Otherwise the
      // user's own save would look like a colleague's change after his next edit.
      if (stored && isSameList(stored, details)) this.known = details;
      return 'lost';
    }
    // From here on the saved list is the one that later saves are compared with.
    this.known = details;
    if (isPublish) this.onPublished();
    else this.toast('保存成功');
    return 'done';
  }

  private onPublished(): void {
    // The answer may come after the user has gone back.
    if (!SystemConfig.isCanShare || this.isLeft) return this.toast('资源已发布成功');
    ui.toast('资源已发布成功！来分享您的资源吧');
    ui.actionSheet([
      [
        { text: '分享给微信好友', onClick: () => void this.share('SESSION') },
        { text: '分享到微信朋友圈', onClick: () => void this.share('TIMELINE') },
      ],
      [{ text: '取消', bg: 'danger' }],
    ]);
  }

  /** The user's own card, which shows what he has just published. */
  private async share(shareScene: string): Promise<void> {
    const userId = UserAccess.Instance.getLoginUserUNID();
    const { CompanyName, CompanyInfoID } = UserAccess.Instance.CurrentCompanyInfo ?? {};
    // A missing name or company leaves no stray dash; if both are missing there is no title and
    // nothing is shared.
    const title = [UserAccess.Instance.getLoginUserName(), CompanyName].filter(Boolean).join('-');
    if (!title) return ui.alert('未能正确获得分享内容');
    const address = await UserService.Instance.getUserPhotoPath(userId ?? 0);
    const photo = await MarketingImageService.Instance.getImgToBase64ByServer(address, PHOTO_SIZE, PHOTO_SIZE);
    // Without a usable photo the share goes on with the picture from before.
    if (isPicture(photo)) this.shareImage = photo;
    await this.shareBox().open({
      sharePageType: 'P2BizCard',
      title,
      description: `【点击】查看我的名片和资源（${DateUtil.toString(this.appService.getNowDate(), 'MM-DD')}）`,
      shareLinkUrl: `${SystemConfig.webRoot}/p2bizcard/${userId}/${CompanyInfoID}/y`,
      shareImg: this.shareImage,
      isPermanent: true,
      shareScene,
      isNotNeedTempShareLinkUrl: true,
    });
  }
}
