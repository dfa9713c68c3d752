// The bridge script of the local platform's phone build, in the place of the shell's own.
import type { FileStore } from './file-system';
import { PhoneStandIn } from './stand-in';

declare global {
  interface Window {
    /** Set by the platform in front of this script. */
    phoneSystem?: 'ios' | 'android';
    __phone: PhoneStandIn;
  }
}

const FILES = `${location.origin}/phone/files/`;

/** The platform keeps the phone's files, so that the web view can open what an update has written. */
const platformStore: FileStore = {
  async read(path) {
    const reply = await fetch(`${FILES}${encodeURI(path)}?stored`, { cache: 'no-store' });
    return reply.status === 200 ? reply.blob() : null;
  },
  async write(path, content) {
    await fetch(FILES + encodeURI(path), { method: 'PUT', body: content });
  },
  async remove(path) {
    await fetch(FILES + encodeURI(path), { method: 'DELETE' });
  },
};

window.__phone = new PhoneStandIn(window.phoneSystem ?? 'android', platformStore, FILES);
document.addEventListener('DOMContentLoaded', () => window.__phone.ready());
// The key that a computer has for the phone's back key, unless an open layer has taken it.
window.addEventListener('keydown', (event) => {
  if (event.key === 'Escape' && !event.defaultPrevented) window.__phone.back();
});
