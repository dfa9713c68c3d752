import { DateUtil } from '../utility/date-util';
import type { Description } from './description';
import type { ProcessFile } from './process-files';

/** What both generations show of a process. */
export interface ProcessView {
  title: string;
  statusText: string;
  /** Over, whatever its end: it wears the stamp. */
  isFinished: boolean;
  description: Description;
  files: ProcessFile[];
  /** Also without a file in it. */
  hasFiles: boolean;
  nodes: TimelineNode[];
  /** The old OA's timeline has no closing row. */
  hasEndRow: boolean;
}

export type NodeState = 'approving' | 'completed' | 'notstart';

export interface TimelineNode {
  id: number;
  name: string;
  state: NodeState;
  time: string;
  /** A heading over the nodes that follow. */
  isGroup: boolean;
  /** It passed by itself, and starts folded. */
  isAutomatic: boolean;
  /** Who acts, behind his role. */
  label: string;
  people: string;
  /** Others who were asked to sign as well. */
  signers: { name: string; state: NodeState; opinion: string; time: string }[];
  comments: { name: string; text: string }[];
}

export const shortTime = (time: string | null | undefined, inputFormat?: string): string =>
  DateUtil.toString(time, 'MM-DD HH:mm', inputFormat);
