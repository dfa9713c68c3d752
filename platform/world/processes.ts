import { sharedTable } from './table';

/** A step of an approval with the people whose turn it is. */
export interface ProcessNode {
  Id: number;
  Name: string;
  /** Users who may act, and what each of them has done. */
  executors: { UserUnid: number; action: string; opinion: string; time: string | null }[];
  startedAt: string | null;
  endedAt: string | null;
}

/** An approval; the workflow and the old OA have the same steps and speak of them in different words. */
export interface Process {
  Id: number;
  system: 'workflow' | 'oa';
  TenantId: number;
  Name: string;
  description: string;
  startedBy: number;
  startedAt: string;
  state: 'running' | 'agreed' | 'refused' | 'revoked';
  items: ProcessNode[];
}

export const processes = sharedTable<Process>();
