import { type ErpReply, isLostReply, isSuccess } from '../core/response';
import { type FleetDriver, LogisticsCarriageService } from './logistics-carriage.service';

/** Several plates or drivers may have been typed with either comma, which separates records elsewhere. */
export const toRecordText = (text = ''): string => text.trim().replace(/[,，]/g, ';');

/** Whether a record says the same; the services keep an empty text as none. */
export const hasTexts = <Row extends object>(row: Row, texts: Partial<Record<keyof Row, string>>): boolean =>
  Object.entries<string | undefined>(texts).every(
    ([name, text]) => String(row[name as keyof Row] ?? '').trim() === text,
  );

/** Adds a record that may be there already, since nobody heard the answer to the last try. */
export class Addition<Row> {
  private lost: ErpReply | null = null;

  /** `load` gives all records; null when they can't be read. */
  constructor(private readonly load: () => Promise<readonly Row[] | null>) {}

  async add(send: () => Promise<ErpReply>, isAdded: (row: Row) => boolean): Promise<ErpReply> {
    if (this.lost) {
      const rows = await this.load();
      if (!rows) return this.lost;
      if (rows.some(isAdded)) return { status: 0, data: null };
    }
    const reply = await send();
    this.lost = isLostReply(reply) ? reply : null;
    return reply;
  }
}

/** A new car of the fleet and the driver who comes with it. They are two records, of which the second may be refused. */
export class NewCar {
  private addedPlate = '';
  private readonly car = new Addition(() => LogisticsCarriageService.Instance.getCarrierList());
  private readonly driver = new Addition(() => LogisticsCarriageService.Instance.getDriverList());

  /** After the driver alone was refused, the next try sends him alone. */
  async add(plate: string, tonnage: number | string, driver: Omit<FleetDriver, 'Id'> | null): Promise<ErpReply> {
    const service = LogisticsCarriageService.Instance;
    if (plate !== this.addedPlate) {
      const reply = await this.car.add(
        () => service.addCar(plate, tonnage),
        (one) => hasTexts(one, { TransportNumber: plate }),
      );
      if (!isSuccess(reply)) return reply;
      this.addedPlate = plate;
      if (!driver) return reply;
    }
    if (!driver) return { status: 0, data: null };
    return this.driver.add(
      () => service.addDriver(driver),
      (one) => hasTexts(one, driver),
    );
  }

  get isCarAdded(): boolean {
    return this.addedPlate !== '';
  }
}
