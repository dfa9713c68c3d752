/*
 * Follows one group of buttons through three renderings, to see that places stay while buttons
 * come, go and are made anew. Signals decide what is shown and ready, and `see` reads the result.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { type FoldButton, FoldButtonsComponent } from './fold-buttons.component';

it('leaves every button where it was painted, and puts a later one above the others', async () => {
  const isAudited = signal(false);
  const hasLorries = signal(false);
  const act = () => {};
  const toButtons = (): FoldButton[] => [
    { text: '转单', act, isShown: isAudited },
    { text: '派车信息', act, isReady: hasLorries },
    { text: '签收', act, isShown: () => !isAudited() },
    { text: '删除', act },
  ];
  const fixture = TestBed.createComponent(FoldButtonsComponent);
  // Gives a list per group, the late one first: '' is a place whose button has gone, ' -' marks a
  // disabled one. Waiting matters, because places are kept from one rendering to the next.
  const see = async () => {
    await fixture.whenStable();
    const groups = [...fixture.nativeElement.querySelectorAll('.groups > div')] as HTMLElement[];
    return groups.map((group) =>
      [...group.querySelectorAll('button')].map((one) =>
        one.matches('.gone') ? '' : one.textContent!.trim() + (one.disabled ? ' -' : ''),
      ),
    );
  };
  fixture.componentRef.setInput('buttons', toButtons());
  expect(await see()).toEqual([[], ['派车信息 -', '签收', '删除']]);
  hasLorries.set(true);
  isAudited.set(true);
  expect(await see()).toEqual([['转单'], ['派车信息', '', '删除']]);
  // A screen may make them anew with each record.
  fixture.componentRef.setInput('buttons', toButtons());
  // The buttons are new objects now, so they are matched by text: 签收 returns to its old place, and
  // 转单 leaves a gap.
  isAudited.set(false);
  expect(await see()).toEqual([[''], ['派车信息', '签收', '删除']]);
});
