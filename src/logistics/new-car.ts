import { type ErpReply, isSuccess } from '../core/response';
import { type FleetDriver, LogisticsCarriageService } from './logistics-carriage.service';

/** A new car of the fleet and the driver who comes with it. They are two records, of which the second may be refused. */
export class NewCar {
  private addedPlate = '';

  /** After the driver alone was refused, the next try sends him alone. */
  async add(plate: string, tonnage: number | string, driver: Omit<FleetDriver, 'Id'> | null): Promise<ErpReply> {
    const service = LogisticsCarriageService.Instance;
    if (plate !== this.addedPlate) {
      const reply = await service.addCar(plate, tonnage);
      if (!isSuccess(reply)) return reply;
      this.addedPlate = plate;
      if (!driver) return reply;
    }
    return driver ? service.addDriver(driver) : { status: 0, data: null };
  }

  get isCarAdded(): boolean {
    return this.addedPlate !== '';
  }
}
