import type { Platform } from '../server';
import type { Account } from './accounts';
import { type BillFile, billFiles, LIBRARY } from './bill-files';
import { COMPANIES } from './companies';
import { isInvolved } from './processes';
import { oldProcesses, workflowProcesses } from './process-history';

/**
 * What somebody may read of the document libraries: the papers of approvals that he has to do with, whichever company they
 * run in, and those of his own companies' forms and freight bills.
 */
export function readableDocuments(platform: Platform, { UserUnid, companies }: Account): BillFile[] {
  const approvals = [...workflowProcesses(platform), ...oldProcesses(platform)].filter((one) =>
    isInvolved(one, UserUnid),
  );
  const named = new Set(approvals.flatMap((one) => one.files.map(({ documentId }) => documentId)));
  return COMPANIES.flatMap((company) => {
    const isOwn = companies.some(({ id }) => id === company.CompanyInfoID);
    return billFiles({ platform, company }).filter(({ Id, Host, Namespace, UploadUser }) =>
      Namespace === LIBRARY.Namespace
        ? UploadUser === UserUnid || named.has(Id)
        : isOwn && ['doc', 'vlx'].includes(Host),
    );
  });
}

/** Of some files that a company keeps with its forms and approvals, those that the user may read. */
export function readableAmong(platform: Platform, user: Account, files: readonly BillFile[]): BillFile[] {
  const readable = new Set(readableDocuments(platform, user));
  return files.filter((one) => readable.has(one));
}
