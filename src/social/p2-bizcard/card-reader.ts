import { signal, type WritableSignal } from '@angular/core';
import { UserService } from '../../account/user.service';
import { DEFAULT_USER_PHOTO } from '../../core/default-user-photo';
import { LoadFailure, RecordLoader } from '../../framework/record-loader';
import { type CompanyFacts, toCompanyFacts } from '../../partners/company-facts/company-facts.component';
import { isPicture, MarketingImageService } from '../../partners/marketing-image.service';
import { FootPrintType, nameOf, SocialService, type SocialTagItem } from '../../partners/social.service';
import { type QuoteLine, TradeShopService } from '../../partners/trade-shop.service';

/** Whose card it is, and what the address says about his company and offers. */
export interface CardOwner {
  userUNID: number;
  tenantId: number;
  companyProfileId: number;
  commodityId: number;
}

/** A part can lack something that was lost on the way. */
interface CardPart {
  isIncomplete?: boolean;
}

export interface CardPerson extends CardPart {
  userName: string;
  userTags: SocialTagItem[];
  isSalesman: boolean;
  mobile: string;
  qq: string;
  /** He shows his numbers to those alone whom he follows. */
  isWithheld: boolean;
  firstTenantId: number;
}

export interface CardCompany extends CompanyFacts, CardPart {
  TenantId?: number;
  tenantName: string;
}

export const NOT_FILLED_IN = '未填写';
const INVISIBLE = '不可见';
const UNKNOWN = '-';
const SALESMAN_TAG = 6;
const COMPANY_TAGS = 2;
const PHOTO_SIZE = 90;
const SHOWN_VISITORS = 10;

export const isRealNumber = (text: string): boolean => ![NOT_FILLED_IN, INVISIBLE, UNKNOWN, ''].includes(text);

/**
 * Reads a business card in parts. Each part is shown as soon as it has come, and a lost one leaves the others as they
 * are: `failed` tells of it, `retry` asks for it again.
 */
export class CardReader {
  private readonly service = SocialService.Instance;
  private readonly viewerId = this.service.LoginUserID;

  readonly photo = new RecordLoader(() => this.readPhoto());
  readonly person = new RecordLoader(() => this.readPerson());
  readonly company = new RecordLoader(() => this.readCompany());
  readonly quotes = new RecordLoader(() => this.readQuotes());
  readonly followers = new RecordLoader(async () =>
    this.firstNumber(await this.service.getMulUserSocializeData(this.owner.userUNID), 'FollowMeCount'),
  );
  readonly trades = new RecordLoader(async () =>
    this.firstNumber(await this.service.getUserTradeCountAvgMon12([this.owner.userUNID]), 'TradeCountAvgMon12'),
  );
  readonly visits = new RecordLoader(() => this.readVisits());
  readonly visitors = new RecordLoader(() =>
    this.service.getFootPrintList(FootPrintType.Card, this.owner.userUNID, 1, SHOWN_VISITORS),
  );
  /** The viewer follows the owner. */
  readonly star = new RecordLoader(() => this.readStar());

  /** Ends with the reading of the visits. */
  counted: Promise<unknown> = Promise.resolve();

  private readonly parts: readonly RecordLoader<unknown>[] = [
    this.photo,
    this.person,
    this.company,
    this.followers,
    this.trades,
    this.star,
  ];

  constructor(
    private readonly owner: CardOwner,
    /** Inside WeChat pictures keep their addresses, which it needs for the shared link. */
    private readonly isPhotoAddressKept: boolean,
  ) {}

  /** Everything but the visitors. */
  async load(): Promise<void> {
    const parts = this.parts.map((part) => part.load());
    this.counted = this.visits.load();
    // Otherwise the other parts say whose offers to look for.
    if (!this.owner.tenantId) await Promise.all(parts);
    await Promise.all([...parts, this.counted, this.quotes.load()]);
  }

  get isBizCardOfLoginUser(): boolean {
    return this.viewerId > 0 && this.viewerId === this.owner.userUNID;
  }

  /** Visits, visitors and the star aren't on a poster. */
  get isPosterFailed(): boolean {
    return [this.photo, this.person, this.company, this.followers, this.trades, this.quotes].some(isMissing);
  }

  get isFailed(): boolean {
    return [...this.parts, this.visits, this.quotes, this.visitors].some(isMissing);
  }

  /** Reads again what is missing. */
  async retry(): Promise<void> {
    const failed = [...this.parts, this.visits, this.visitors].filter(isMissing);
    const isQuoteMissing = isMissing(this.quotes) || failed.includes(this.company) || failed.includes(this.person);
    await Promise.all(failed.map((part) => part.load()));
    if (isQuoteMissing) await this.quotes.load();
  }

  end(): void {
    for (const part of [...this.parts, this.visits, this.quotes, this.visitors]) part.end();
  }

  /** The tenant that the address names, or the one that the company or the person belongs to. */
  get tenantId(): number {
    return this.owner.tenantId || this.company.record()?.TenantId || this.person.record()?.firstTenantId || 0;
  }

  private async readPhoto(): Promise<string> {
    const address = await UserService.Instance.getUserPhotoPath(this.owner.userUNID);
    if (this.isPhotoAddressKept) return address;
    const photo = await MarketingImageService.Instance.getImgToBase64ByServer(address, PHOTO_SIZE, PHOTO_SIZE);
    return isPicture(photo) ? photo : DEFAULT_USER_PHOTO;
  }

  private async readPerson(): Promise<CardPerson | null> {
    const { userUNID } = this.owner;
    const [tags, isAcquaintanceOnMe] = await Promise.all([
      this.service.getPersonTag(userUNID),
      this.readIsFollowing(userUNID, this.viewerId),
    ]);
    const isSalesman = tags?.some(({ TagId }) => TagId === SALESMAN_TAG) ?? false;
    const isShowContact = this.isBizCardOfLoginUser || isAcquaintanceOnMe === true || isSalesman;
    const profile = await this.service.getPersonProfileBaseInfo(userUNID, isShowContact);
    if (!profile) return null;

    // A lost answer doesn't mean that he withholds his numbers.
    const isKnown = isShowContact || (tags !== null && isAcquaintanceOnMe !== null);
    const hidden = isKnown ? INVISIBLE : UNKNOWN;
    const contact = (text?: string) => (isShowContact ? String(text ?? '').trim() || NOT_FILLED_IN : hidden);
    return {
      userName: nameOf(profile) || NOT_FILLED_IN,
      userTags: withoutRepeated(tags ?? []),
      isSalesman,
      mobile: contact(profile.Mobile),
      qq: contact(profile.QQ),
      isWithheld: isKnown && !isShowContact,
      isIncomplete: tags === null || !isKnown,
      firstTenantId: profile.FirstTenantId ?? 0,
    };
  }

  private async readCompany(): Promise<Partial<CardCompany> | null> {
    const { companyProfileId, tenantId } = this.owner;
    if (!companyProfileId && !tenantId) return {};
    const company = await this.service.getCompanyProfileBaseInfo(companyProfileId, tenantId);
    if (!company) return null;
    const tenant = tenantId || company.TenantId || 0;
    if (company.TenantId && company.TenantId !== tenant) console.log('黄页公司绑定的租户，与传递的租户不一致');
    const [own, known, trades] = await Promise.all([
      this.service.getCompanyTag(companyProfileId, tenant),
      TradeShopService.Instance.getTagsByType(COMPANY_TAGS),
      tenant ? this.service.getTenantTradeCountAvgMon12([tenant]) : [],
    ]);
    const tags = (known ?? []).filter((tag) => own?.some(({ TagId }) => TagId === tag.Id));
    const { Introduce: introduction } = company;
    return {
      ...toCompanyFacts({ ...company, introduction, trades: trades?.[0]?.TradeCountAvgMon12 }, tags),
      TenantId: company.TenantId,
      tenantName: company.Name || company.Abbreviation || '',
      isIncomplete: !own || !known || !trades,
    };
  }

  private async readQuotes(): Promise<QuoteLine[] | null> {
    const { userUNID, commodityId } = this.owner;
    const { tenantId } = this;
    // Whose offers they are isn't known before the card's other parts.
    if (!tenantId && (this.company.failure() || this.person.failure())) throw new LoadFailure();
    if (!tenantId) return [];
    const sheet = commodityId || (await TradeShopService.Instance.getCommodityIdByTenantId(tenantId, userUNID));
    if (sheet === null) return null;
    return sheet ? ((await TradeShopService.Instance.getResourceDataList(sheet))?.rows ?? null) : [];
  }

  /** The visit that is being recorded is added by the screen. */
  private async readVisits(): Promise<WritableSignal<number> | null> {
    const count = await this.service.getUserGetVisitCount(FootPrintType.Card, this.owner.userUNID);
    return count === null ? null : signal(count);
  }

  private async readStar(): Promise<WritableSignal<boolean> | null> {
    const isFollowing = this.isBizCardOfLoginUser || (await this.readIsFollowing(this.viewerId, this.owner.userUNID));
    return isFollowing === null ? null : signal(isFollowing);
  }

  private async readIsFollowing(person: number, followed: number): Promise<boolean | null> {
    if (!(person > 0 && followed > 0)) return false;
    const id = await this.service.getPersonFollowId(person, followed);
    return id === null ? null : id > 0;
  }

  private firstNumber<Name extends string>(rows: Partial<Record<Name, number>>[] | null, name: Name): number | null {
    return rows && (rows[0]?.[name] ?? 0);
  }
}

const isMissing = (part: RecordLoader<unknown>): boolean =>
  part.failure() !== '' || (part.record() as CardPart | null)?.isIncomplete === true;

const withoutRepeated = (tags: SocialTagItem[]): SocialTagItem[] =>
  tags.filter(
    (tag, index) =>
      tags.findIndex(({ TagId }) => TagId === tag.TagId) === index ||
      tags.findIndex(({ Text }) => Text === tag.Text) === index,
  );
