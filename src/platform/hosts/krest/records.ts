/** These stay as they are, also when they are 0; everything else that is missing is an empty text. */
const numbers = new Set(['amount', 'revenue', 'quantity']);

/** What the publisher's plugins take as JSON, with its fields in this order. */
class Record {
  toJsonStr() {
    return JSON.stringify(this, (name, value) => (name && !numbers.has(name) ? value || '' : value));
  }
}

export class KRESTPayment extends Record {
  constructor(
    /** In the store. */
    readonly productId: string,
    readonly productName: string,
    /** In whole units of the currency. */
    readonly amount: number,
    readonly developerPayload: string,
  ) {
    super();
  }
}

export class KRESTRoleInfo extends Record {
  constructor(
    readonly roleId: string,
    readonly roleName: string,
    readonly roleLevel: string,
    readonly serverId: string,
    readonly serverName = '',
    readonly vipLevel = '',
  ) {
    super();
  }
}

export class KRESTPurchaseData extends Record {
  constructor(
    readonly revenue: number,
    readonly currency: string,
    readonly quantity: number,
    readonly productId: string,
    readonly orderId: string,
    readonly receiptId: string,
  ) {
    super();
  }
}
