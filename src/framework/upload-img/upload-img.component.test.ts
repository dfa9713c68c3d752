import { TestBed } from '@angular/core/testing';
import { ports } from '../../core/ports';
import type { DeviceShell } from '../../device/device-shell';
import { ui } from '../ui/ui';
import { UploadImgComponent } from './upload-img.component';

/** Starts a run with that many images in the album, of which the second can't be read, and tells what the host gets. */
async function upload(picked: number, maxSelectCount: string): Promise<string[]> {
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
  fixture.componentRef.setInput('isShowProcess', 'false');
  const got: string[] = [];
  const finished = new Promise((resolve) => fixture.componentInstance.uploadFinished.subscribe(resolve));
  fixture.componentInstance.upload.subscribe(({ index, length, processPer, imageURI, callback }) => {
    got.push(`${imageURI}: ${index}/${length}, ${processPer}%`);
    callback(true);
  });
  await fixture.componentInstance.uploadImage('设置头像', '需要相册访问权限');
  await finished;
  return got;
}

describe('UploadImgComponent', () => {
  beforeEach(() => {
    vi.spyOn(ui, 'toast').mockReturnValue();
    vi.spyOn(ui, 'actionSheet').mockImplementation(([[, album]]) => {
      album.onClick?.();
      return {};
    });
  });

  afterEach(() => {
    ports.device = () => null;
  });

  it('hands over the images that can be read, with their place in the run', async () => {
    expect(await upload(3, '9')).toEqual(['image1: 1/3, 30%', 'image3: 3/3, 90%']);
  });

  it('hands over no more images than were asked for, and at least one', async () => {
    expect(await upload(3, '0')).toEqual(['image1: 1/1, 90%']);
    expect(await upload(25, '50')).toHaveLength(19);
  });
});
