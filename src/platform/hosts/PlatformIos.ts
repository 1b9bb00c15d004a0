import { AppLogin } from './AppLogin';
import { krestsdk } from './krest';

/** Payments go through the publisher's SDK, which has to be there before the first one. */
export class PlatformIos extends AppLogin {
  constructor() {
    super();
    krestsdk.init();
  }
}
