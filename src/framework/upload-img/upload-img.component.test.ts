/*
 * Drives a whole run of `uploadImage` with a fake phone, action sheet and progress bar, and
 * compares what the host was given. `upload` does the work for each test: it sets the device,
 * creates the component, notes each image with its place and percentage, and waits for the end of
 * the run.
 */
import { TestBed } from '@angular/core/testing';
import { ports } from '../../core/ports';
import { Visit } from '../../core/visit';
import type { DeviceShell } from '../../device/device-shell';
import { ProgressBar } from '../progress-bar';
import { ui } from '../ui/ui';
import { UploadImgComponent } from './upload-img.component';

/**
 * Starts a run with that many images in the album, of which the second can't be read, and tells what the host gets. After
 * the first one something may happen.
 */
async function upload(picked: number, maxSelectCount: string, isLeft = false): Promise<string[]> {
  const images = Array.from({ length: picked }, (_, index) => ({ uri: `image${index + 1}` }));
  ports.device = () =>
    ({
      mulImgPicker: async () => images,
      localFileReader: async (uri: string) => {
        if (uri === 'image2') throw new Error('no such file');
        return { file: new ArrayBuffer(8) };
      },
    }) as unknown as DeviceShell;

  const fixture = TestBed.createComponent(UploadImgComponent);
  fixture.componentRef.setInput('maxSelectCount', maxSelectCount);
  const process = vi.fn();
  const got: string[] = [];
  // `uploadImage` doesn't wait for the pictures once the sheet is open, so the end of the run is
  // taken from the progress bar being hidden.
  const finished = new Promise<void>((hide) => {
    vi.spyOn(ProgressBar, 'show').mockReturnValue({ process, autoProcess: process, hide });
  });
  await fixture.componentInstance.uploadImage('设置头像', '需要相册访问权限', ({ showStep, callback, ...image }) => {
    showStep('上传');
    // `showStep` has just been called, so the last percentage noted belongs to this very image.
    got.push(`${image.imageURI}: ${image.index}/${image.length}, ${process.mock.lastCall?.[0]}%`);
    // The component goes while this image is still under way, before its callback is called.
    if (isLeft) fixture.destroy();
    callback(true);
  });
  await finished;
  return got;
}

describe('UploadImgComponent', () => {
  beforeEach(() => {
    vi.spyOn(ui, 'toast').mockReturnValue();
    vi.spyOn(ui, 'alert').mockReturnValue();
    // Taps the second button of the first group, which is the album, as soon as the sheet is asked
    // for.
    vi.spyOn(ui, 'actionSheet').mockImplementation(([[, album]]) => {
      album.onClick?.();
      return {};
    });
  });

  // The unreadable second image keeps its number and its share: the third is still 3 of 3, and
  // floor(90 * 1 / 3) gives 30% for the first.
  it('hands over the images that can be read, with their place in the run', async () => {
    expect(await upload(3, '9')).toEqual(['image1: 1/3, 30%', 'image3: 3/3, 90%']);
  });

  // "0" is raised to 1. "50" is lowered to 20, and of those 20 the second can't be read, which
  // leaves 19.
  it('hands over no more images than were asked for, and at least one', async () => {
    expect(await upload(3, '0')).toEqual(['image1: 1/1, 90%']);
    expect(await upload(25, '50')).toHaveLength(19);
  });

  // Of 4 images 3 arrive although the first one destroyed the component. The visit is prolonged
  // once for the whole run, not once per image.
  it('goes on when its screen is left, and the visit lasts until then', async () => {
    const during = vi.spyOn(Visit.current, 'during');
    expect(await upload(4, '9', true)).toHaveLength(3);
    expect(during).toHaveBeenCalledOnce();
    expect(ui.alert).toHaveBeenLastCalledWith(expect.stringMatching(/^第2张/));
  });
});
