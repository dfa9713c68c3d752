/*
 * Checks when `FileOpener` asks how to show a file, and what follows from each answer. Nothing
 * real is opened: the device port hands out a shell with a recorded `openFile`, and the action
 * sheet is replaced by one that leaves its buttons in `sheet`, where a test taps them by their
 * text. The opener remembers between calls that it is asking, so a test has to end each sheet that
 * it brings up.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ports } from '../core/ports';
import type { DeviceShell } from '../device/device-shell';
import { FileOpener, type FileOpenOptions } from './file-opener';
import { ui } from './ui/ui';

const openFile = vi.fn();
const progress = vi.fn();
let sheet: { choose: (text: string) => void; dismiss: () => void } | null = null;

beforeEach(() => {
  openFile.mockReset();
  progress.mockReset();
  sheet = null;
  ports.device = () => ({ openFile }) as unknown as DeviceShell;
  vi.spyOn(ui, 'actionSheet').mockImplementation((groups, dismiss = () => {}) => {
    sheet = {
      choose: (text) =>
        groups
          .flat()
          .find((one) => one.text === text)
          ?.onClick?.(),
      dismiss,
    };
    return {};
  });
});

const open = (name: string, options?: FileOpenOptions) =>
  FileOpener.openFile('http://s/a b.xlsx', name, options, progress);

describe('FileOpener', () => {
  it.each<[string, FileOpenOptions | undefined, boolean]>([
    ['表.XLSX', undefined, true],
    ['表.xlsx', { isEnableMSOfficeViewer: false }, false],
    ['表.xlsx', { isEnableConfirmOpenMethod: false }, false],
    ['合同.pdf', undefined, false],
    ['无后缀', undefined, false],
  ])('asks how to show %s with %o: %s', (name, options, isAsked) => {
    open(name, options);
    // Either the user is asked or the device gets the file at once: [true, 0] or [false, 1].
    expect([sheet !== null, openFile.mock.calls.length]).toEqual([isAsked, isAsked ? 0 : 1]);
    // A question left open would outlast its row: the next office document would get only its 100,
    // and neither a sheet nor `openFile`.
    sheet?.dismiss();
  });

  it('hands the file to the viewer, to another application, or ends the progress', () => {
    open('表.xlsx');
    // Comes while the first sheet still waits, so `sheet` goes on belonging to 表.xlsx.
    open('另一张.xlsx');
    expect(ui.actionSheet).toHaveBeenCalledTimes(1);
    // Nobody waits for a file that isn't opened.
    expect(progress).toHaveBeenCalledExactlyOnceWith(100);
    progress.mockClear();
    sheet!.choose('直接打开');
    const [address, , options] = openFile.mock.lastCall!;
    expect(address).toMatch(/\?src=http%3A%2F%2Fs%2Fa%20b\.xlsx$/);
    expect(options).toMatchObject({ openByBrowser: true });
    open('表.xlsx');
    sheet!.choose('其他应用打开');
    expect(openFile.mock.lastCall!.slice(0, 3)).toEqual(['http://s/a b.xlsx', '表.xlsx', { fileNameSuffix: 'xlsx' }]);
    expect(progress).not.toHaveBeenCalled();
    for (const end of [() => sheet!.choose('取消'), () => sheet!.dismiss()]) {
      open('表.xlsx');
      end();
    }
    expect(progress.mock.calls).toEqual([[100], [100]]);
    expect(openFile).toHaveBeenCalledTimes(2);
  });
});
