import { sharedTable } from './table';

/** Somebody has looked at a shop (1) or a business card (3). */
export interface Visit {
  Type: 1 | 3;
  /** The shop or the person looked at. */
  LinkId: number;
  /** 0 for a guest, who has a name and perhaps a photo alone. */
  UserUNID: number;
  UserName: string;
  UserType: number;
  TenantId: number;
  TenantName: string;
  UserPhoto: string;
  CreateTime: string;
}

export const visits = sharedTable<Visit>();
