/*
 * Checks how `ItemEntry` brings weight, pieces and tons together while the answers to its weight
 * questions are still on their way. The weight service is replaced by a queue of open promises, so
 * each test decides when an answer arrives and what it says. In between, `leave` stands for a
 * finished entry, which sets off the calculation, and `type` for one that is still being written.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { textField, type ValuesOf } from '../../framework/fields/field';
import { UnitWeightService } from '../unit-weight.service';
import { ItemEntry } from './item-entry';
import { figureField, LENGTH, PIECES, TONS } from './item-fields';
import { asWeight } from '../../utility/figures';

/**
 * The names matter: `ItemEntry` reads and writes these fields by name.
 */
const FIELDS = [
  textField('Product', '品名'),
  textField('Specification', '规格'),
  textField('Material', '材质'),
  textField('Origin', '产地'),
  LENGTH,
  figureField('UnitWeight', '件重', asWeight),
  PIECES,
  TONS,
];
const STEEL = { Product: '1', Specification: '2', Material: '1', Origin: '1' };

describe('ItemEntry', () => {
  const onTake = vi.fn(() => true);
  let entry: ItemEntry<ValuesOf<typeof FIELDS>>;
  /** Answers the oldest question for the weight of a piece. */
  let answer: (weight: number) => Promise<void>;

  beforeEach(() => {
    // New for each test, so that no open question reaches the next one.
    const asked: ((weight: number) => void)[] = [];
    vi.spyOn(UnitWeightService.Instance, 'getUnitWeight').mockImplementation(
      () => new Promise((resolve) => asked.push(resolve)),
    );
    answer = async (weight) => {
      asked.shift()!(weight);
      // A timer runs after the waiting promise callbacks, so `weigh` has written its figures
      // before the test looks at them.
      await new Promise((resolve) => setTimeout(resolve));
    };
    // Forgets the calls but keeps the answer true.
    onTake.mockClear();
    entry = new ItemEntry(FIELDS, false, onTake);
    entry.panel.setValues(STEEL);
  });

  const figures = () => {
    const { UnitWeight, Quantity } = entry.panel.getValues();
    return [UnitWeight, Quantity];
  };

  it('leaves alone what was typed while a weight was looked up', async () => {
    entry.panel.leave('UnitNumber', '3');
    await answer(2.664);
    expect(figures()).toEqual(['2.664', '7.992']);

    // Another origin makes the weight old and asks anew. The answer replaces 2.664 by 2.5, but the
    // tons were typed meanwhile and stay.
    entry.panel.leave('Origin', '2');
    entry.panel.type('Quantity', '7.9');
    await answer(2.5);
    expect(figures()).toEqual(['2.5', '7.9']);

    entry.panel.leave('Origin', '1');
    entry.panel.type('UnitWeight', '2.7');
    await answer(2.664);
    expect(figures()).toEqual(['2.7', '7.9']);
    // Leaving the field makes the typed weight count without a question: 2.7 × 3 = 8.1.
    entry.panel.leave('UnitWeight', '2.7');
    expect(figures()).toEqual(['2.7', '8.100']);

    entry.panel.leave('Origin', '2');
    // Changing the product raises the run number, so the answer for the old one is dropped.
    entry.panel.leave('Product', '2');
    await answer(2.5);
    expect(figures(), 'the weight belongs to the other product').toEqual(['2.7', '8.100']);
  });

  it('takes the weight of the row that it opens', async () => {
    entry.panel.leave('UnitNumber', '3');
    await answer(0);
    // With no weight found, the weight stays marked as old. `openRow` has to lift that mark, or
    // the 2.5 of the row would not be used for 2.5 × 4 = 10.
    entry.panel.leave('Specification', '9');
    await answer(0);
    entry.openRow(0, [], { ...STEEL, UnitWeight: '2.5', UnitNumber: '3', Quantity: '7.500' });
    entry.panel.leave('UnitNumber', '4');
    expect(figures()).toEqual(['2.5', '10.000']);
  });

  it('takes an item once, with the tons of its pieces', async () => {
    entry.panel.leave('UnitNumber', '3');
    // The second call comes while the first still waits for the weight, and gets false at once.
    const taken = [entry.take(), entry.take()];
    expect(onTake).not.toHaveBeenCalled();
    await answer(2.664);
    expect(await Promise.all(taken)).toEqual([true, false]);
    expect(onTake).toHaveBeenCalledOnce();
    // The weight of 2.664 is still in its field, so no new question is asked and `take` can
    // finish.
    entry.panel.leave('UnitNumber', '4');
    expect(await entry.take()).toBe(true);
  });

  it('takes no figure for 0 that it cannot read', async () => {
    entry.panel.leave('Quantity', '1..5');
    expect(await entry.take()).toBe(false);
    expect(figures()).toEqual(['', '1..5']);
    expect(onTake).not.toHaveBeenCalled();
    // Full-width digits and a unit can be read, so this text becomes 1.500.
    entry.panel.leave('Quantity', '１.5吨');
    expect(await entry.take()).toBe(true);
    expect(figures()).toEqual(['', '1.500']);

    // The company's own weight would hide what was typed.
    entry.panel.leave('UnitNumber', '3');
    await answer(0);
    entry.panel.leave('UnitWeight', '2 5');
    expect(await entry.take()).toBe(false);
    expect(figures()).toEqual(['2 5', '1.500']);
    expect(onTake).toHaveBeenCalledOnce();
  });
});
