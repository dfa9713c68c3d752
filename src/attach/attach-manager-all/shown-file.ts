/*
 * Turns a stored file into the texts a screen shows. The suffix of its name picks the first kind
 * in the table that matches, and the date, the uploader and the source code become readable text.
 * The result is a copy, so the file passed in stays as it was.
 */
import { Formatter } from '../../utility/formatter';
import type { AttachFile } from '../file.service';

const PICTURE = /\.(png|jpg|jpeg|bmp|gif|jfif)/i;

/** How a file's kind is seen without reading its name. */
const KINDS: [kind: string, label: string, suffix: RegExp][] = [
  ['picture', '图', PICTURE],
  ['pdf', 'PDF', /\.pdf$/i],
  ['word', 'W', /\.(docx?|dot\w?|odt|rtf|wps)$/i],
  ['excel', 'X', /\.(xls\w?|xlt\w?|csv|ods|et)$/i],
  ['slides', 'P', /\.(ppt\w?|pps\w?|odp|dps)$/i],
];

/** A file with the texts that the screen shows. */
export interface ShownFile extends AttachFile {
  IsImg: boolean;
  ExternalUploadUser: string;
  SourceName: string;
  kind: string;
  kindLabel: string;
}

export function toShownFile(file: AttachFile, typeNames: ReadonlyMap<string, string>): ShownFile {
  const FileName = file.FileName || '无文件名';
  // The first match wins; the placeholder name has no suffix and so ends as `other`.
  const [kind, kindLabel] = KINDS.find(([, , suffix]) => suffix.test(FileName.trim())) ?? ['other', ''];
  const uploader = file.Attributes?.find(({ Code, Name }) => Code?.startsWith('UploadUser:') && Name);
  return {
    ...file,
    FileName,
    IsImg: kind === 'picture',
    PublishDate: file.PublishDate && Formatter.DateToString(file.PublishDate, 'yyyy-MM-dd HH:mm'),
    ExternalUploadUser: uploader?.Name ?? '',
    SourceName: (file.Source && typeNames.get(file.Source)) || '',
    kind,
    kindLabel,
  };
}
