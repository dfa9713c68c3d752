/*
 * Lets the register shrink during paging, to show that getCarrierList starts over and gives up in
 * the end.
 */
import { expect, it, vi } from 'vitest';
import { LogisticsCarriageService } from './logistics-carriage.service';

it('reads the cars anew when one has gone between two pages, and gives none while they go on changing', async () => {
  const service = new LogisticsCarriageService();
  const cars = Array.from({ length: 250 }, (_, Id) => ({ Id, TransportNumber: `样A${Id}` }));
  let deletions = 1;
  vi.spyOn(service, 'getCarrierSinglePage').mockImplementation(async (pidx, psize) => {
    const data = { rows: cars.slice((pidx - 1) * psize, pidx * psize), total: cars.length };
    // The page is cut before the car goes, so page 1 reports 250 and the next pages 249.
    if (pidx === 1 && deletions-- > 0) cars.shift();
    return { status: 0, data };
  });
  expect(await service.getCarrierList()).toEqual(cars);
  expect(cars).toHaveLength(249);
  // Infinity stays Infinity when counted down, so every run loses a car.
  deletions = Infinity;
  expect(await service.getCarrierList()).toBeNull();
});
