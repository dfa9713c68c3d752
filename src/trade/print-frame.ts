import { Visit } from '../core/visit';

/** What a print page has made of a bill. Whatever else it holds goes back to the ERP unchanged. */
export interface PrintRecord {
  html: string;
  [member: string]: unknown;
}

const FRAME_ID = 'dynamiccontent_ab67';
const ANSWER_TIME = 60_000;
const NO_PAGE = 'about:blank';

const last = Visit.own<Promise<unknown>>(() => Promise.resolve());

/**
 * Lets a page of the ERP render a bill in the application's hidden frame, and gives what it reports; null when it
 * doesn't answer. There is one frame, so one bill after the other has it.
 */
export function readPrintPage(address: string): Promise<PrintRecord | null> {
  const answer = Visit.current.keep(last.value.then(() => askPage(address)));
  last.value = answer;
  return answer;
}

function askPage(address: string): Promise<PrintRecord | null> {
  const page = (document.getElementById(FRAME_ID) as HTMLIFrameElement | null)?.contentWindow;
  // A frame doesn't say that its page can't be loaded.
  if (!page || !navigator.onLine) return Promise.resolve(null);
  const { origin } = new URL(address, location.href);
  return new Promise((resolve) => {
    const end = (print: PrintRecord | null) => {
      clearTimeout(timer);
      removeEventListener('message', hear);
      // A new `src` would put the page into the history, where the next back press ends.
      page.location.replace(NO_PAGE);
      resolve(print);
    };
    const hear = ({ source, origin: sender, data }: MessageEvent) => {
      if (source === page && sender === origin && data?.act === 'response') end(data.print || null);
    };
    const timer = setTimeout(() => end(null), ANSWER_TIME);
    addEventListener('message', hear);
    page.location.replace(address);
  });
}
