import type { CheckRecord, ClientPayComponent, PayComponentRecord } from '../src/records/records';
import { exact, wire } from './amounts';
import { payComponent } from './catalogue';
import { type Payee, taxesFor } from './sample';

export function line(
  component: ClientPayComponent,
  payee: Payee,
  correlationId: string,
  more: Partial<PayComponentRecord> = {},
): PayComponentRecord {
  const { clientPayComponentId, overtimeFactor, directDepositIndicator: _direct, ...kind } = component;
  const rate = payee.worker?.rate;
  return {
    ...kind,
    id: null,
    correlationId,
    clientPayCompId: clientPayComponentId.entityKey,
    displaySeq: 0,
    deleted: false,
    blocked: false,
    memoOnly: false,
    calcAdjTypeId: null,
    classCode: null,
    offeringType: null,
    grossUpToEarningIndicator: false,
    hours: null,
    units: null,
    rate: rate && overtimeFactor && kind.payRateTypeId !== 'AMOUNT' ? wire(exact(rate).times(exact(overtimeFactor)).round(4)) : null,
    overrideRate: null,
    amount: null,
    overrideAmount: null,
    percent: null,
    additionalRate: null,
    additionalAmount: null,
    additionalAmountOverride: null,
    masked: [],
    ...more,
  };
}

/** A check that is ready to be filled in: with what every check of the payee has, and nothing else. */
export function newCheck(payee: Payee, correlationId: string): CheckRecord {
  const recurring = Object.entries(payee.recurring).map(([id, figure]) => {
    const component = payComponent(id)!;
    const value = component.calcTypeId === 'PERCENTAGE' ? { percent: figure } : { amount: figure };
    // The same id each time, so that the page knows the line again when it is saved.
    return line(component, payee, `${correlationId}-${id}`, value);
  });
  return {
    id: { correlationId },
    checkSequenceNumber: 0,
    checkType: { value: payee.agencyInfo ? 'VENDOR' : 'REGULAR' },
    checkParameters: { checkEntryMethod: 'ENTERED' },
    checkNumber: null,
    originalCheckNumber: null,
    alternateID: null,
    templateId: null,
    overdStartDate: null,
    overdEndDate: null,
    isDirectDepositBlocked: false,
    isTimeOffBlocked: false,
    locallyPrintedIndicator: false,
    depositInstructions: [],
    amount: null,
    grossAmount: null,
    taxAmount: null,
    deductionAmount: null,
    netPayAmount: null,
    payComponents: recurring,
    checkWithholdings: taxesFor(payee),
  };
}
