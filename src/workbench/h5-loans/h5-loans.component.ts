/*
 * Lets the user pick one of his own companies and ask which loan quota it could get. The picker
 * sets the company's id and name together and clears the old quota; the query then reads both and
 * either fills the quota or tells the user why there is none. Without a company the query button
 * opens the picker instead, and for the personal tenant it offers the registration page.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { UserAccess } from '../../account/user-access';
import { UserService } from '../../account/user.service';
import { PersonalTenantId } from '../../core/enumerations';
import { SystemConfig } from '../../core/system-config';
import { DetailPageBase } from '../../framework/detail-page-base';
import { MyPicker } from '../../framework/my-picker';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';
import { toPickerItems } from '../../framework/picker-source';
import { TelephoneComponent } from '../../framework/telephone/telephone.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { ui } from '../../framework/ui/ui';
import { Formatter } from '../../utility/formatter';

/** What a company could borrow through the platform, and whom to call about it. */
@Component({
  selector: 'app-h5-loans',
  imports: [PageHeaderComponent, TelephoneComponent, TouchClickDirective],
  templateUrl: './h5-loans.component.html',
  styleUrl: './h5-loans.component.css',
})
export class H5LoansComponent extends DetailPageBase {
  protected readonly contacts = SystemConfig.loanContacts;
  protected readonly companyName = signal('');
  /** Texts with their unit; none until a quota has been found for the chosen company. */
  protected readonly quota = signal<{ min: string; max: string } | null>(null);
  /**
   * An empty text means that no company is chosen. It changes only together with companyName, in
   * onConfirm, so the two belong to the same company.
   */
  private companyId: string | number = '';

  private readonly companies = new MyPicker({
    title: '请输入公司名称',
    onConfirm: ([item]) => {
      // Confirming nothing, or the same company again, keeps the quota on screen. Ids are compared
      // as text because they may be numbers or strings: 12 and '12' are one company.
      if (!item?.value || String(item.value) === String(this.companyId)) return;
      this.companyId = item.value;
      this.companyName.set(item.text ?? '');
      this.quota.set(null);
    },
  });

  constructor() {
    super('h5-loans');
    const own = UserAccess.Instance.getUserAllCompany();
    const rows = own.map(({ CompanyInfoID, CompanyName }) => ({ value: CompanyInfoID, text: CompanyName }));
    this.companies.setItemData(toPickerItems(rows, null));
    // The picker is made by hand and not by the template, so it has to be destroyed along with the
    // page.
    inject(DestroyRef).onDestroy(() => this.companies.destroy());
  }

  protected onSelectCompany(): void {
    this.companies.show();
  }

  protected onQueryAmount(): void {
    // Choosing a company does not start the query; the user taps the button again afterwards.
    if (!this.companyId) this.companies.show();
    else if (Number(this.companyId) === PersonalTenantId) this.offerRegistration();
    else void this.fnQueryAmount();
  }

  private offerRegistration(): void {
    ui.modal({
      text: '您尚未开通材驿通系统，请先填写信息，以便工作人员与您联系',
      buttons: [{ text: '下次再说' }, { text: '填写信息', bold: true, onClick: () => this.openPage('/register') }],
    });
  }

  private async fnQueryAmount(): Promise<void> {
    // The id and name are copied before the wait, since the user can choose another company while
    // the request runs.
    const { companyId } = this;
    const name = this.companyName();
    const reply = await ui.busy(UserService.Instance.getCompanyAmount(companyId));
    // Another company has been chosen meanwhile, or the user is elsewhere.
    if (companyId !== this.companyId || this.isLeft) return;
    if (!reply.success) return ui.alert(reply.message || '未能查询额度，请稍候再试');
    // A row must match both the name and the id. With an empty name includes() is true for any
    // row, so the id alone decides.
    const row = reply.data?.find((one) => one.Name.includes(name) && String(one.TenantId) === String(companyId));
    // One amount other than 0 is enough: a minimum of 0 with a maximum above it is shown with '0'
    // as its lower end.
    if (row && (row.MaxQuota || row.MinQuota)) {
      const toText = (amount: number) => Formatter.AmountToString(amount) || '0';
      this.quota.set({ min: toText(row.MinQuota), max: toText(row.MaxQuota) });
      return;
    }
    // A quota still shown here is from an earlier query for this same company, as a change of
    // company clears it. It drops to 0; if none was shown, none appears.
    if (this.quota()) this.quota.set({ min: '0', max: '0' });
    ui.alert('该公司的额度正在评估中，换个公司试试？也可直接致电业务人员，马上获取额度详情！');
  }
}
