/*
 * Checks where the switch for the face login ends up after one tap. Every case starts from replies
 * that all succeed and replaces one of them, so a failing case points to a single step. The
 * replies are written over the methods of the shared VisionService instance, anew for each case.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { VisionService } from '../vision.service';
import { RealIdentityCertifyComponent } from './real-identity-certify.component';

/**
 * The component wants both `success` and truthy `data` before it counts a change as done.
 */
const DONE = { success: true, data: true } as const;
const REFUSED = { success: false, message: '暂不可用' } as const;
const PATH = { success: true, data: { ThirdPartId: 7, Path: '/bind' } } as const;
const BOUND = { success: true, data: 'bound' } as const;

/** Taps the switch of a certified user and tells where it ends up. */
async function tapSwitch(isEnabled: boolean, answers: Partial<typeof VisionService.Instance>): Promise<boolean> {
  const vision = VisionService.Instance;
  const identity = { IsPassed: true, IsBindThirdPartLogin: isEnabled, IsEnableThirdPartLogin: isEnabled };
  Object.assign(vision, { getRealIdentityResult: async () => identity, ...answers });
  const fixture = TestBed.createComponent(RealIdentityCertifyComponent);
  // The first load sets the switch, so the tap has to wait for it.
  await fixture.whenStable();
  const input: HTMLInputElement = fixture.nativeElement.querySelector('input');
  expect(input.checked).toBe(isEnabled);
  input.click();
  // The replies resolve without timers, so a zero timeout lets their promise chain run first.
  await new Promise((resolve) => setTimeout(resolve));
  return input.checked;
}

describe('the switch for the face login', () => {
  beforeEach(() => TestBed.configureTestingModule({ providers: [provideRouter([])] }));

  it.each([
    ['binds first', false, { getBindThirdPartPath: async () => PATH }, true],
    ['stays on when nobody answers', true, { getBindThirdPartPath: async () => REFUSED }, true],
    ['stays on when the change is refused', true, { setEnableFaceIdLogin: async () => REFUSED }, true],
    ['stays off when the face is not bound', false, { callBindThirdPartPath: async () => '人脸已绑定其他账户' }, false],
    ['stays off when the binding is not stored', false, { setBindThirdPartAccountResult: async () => REFUSED }, false],
  ])('%s', async (_name, isEnabled, answers, expected) => {
    const fine = {
      // A switch that is on belongs to a bound face, which skips the binding calls.
      getBindThirdPartPath: async () => (isEnabled ? BOUND : PATH),
      callBindThirdPartPath: async () => 'ok',
      setBindThirdPartAccountResult: async () => DONE,
      setEnableFaceIdLogin: async () => DONE,
    };
    // `answers` is spread last and so wins over `fine`. With a refused storing, the tap turns
    // false into true and the component sets it back to false.
    expect(await tapSwitch(isEnabled, { ...fine, ...answers })).toBe(expected);
  });
});
