import type { CalendarDate } from '@vandrel/framework/calendar-date';
import { IllegalArgumentError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { dates } from '@vandrel/framework/kit/dates';
import { LocaleService } from '@vandrel/framework/locale';
import { Logger } from '@vandrel/framework/logger';
import type { WireTransfer, WireTransferTypeName } from '@vandrel/payroll/records';
import type { Key } from './texts/en';

const logger = Logger.get(
  'vandrel.app.payroll.drawer.wireThreshold.wireThresholdDrawerMessageHelper',
);

const sentByClient = 'payroll.review.payrollSubmitWireTransferClientInitializedGeneral';
const collectedByFirm = 'payroll.review.payrollSubmitWireTransferVandrelInitialized';
const messages = new Map<string, Key>(
  Object.entries({
    CLIENT_INIT_CORE: sentByClient,
    CLIENT_INIT_ASO: sentByClient,
    CLIENT_INIT_PEO_NON_KDS_WIRE: sentByClient,
    CLIENT_INIT_PEO_KDS_WIRE: 'payroll.review.payrollSubmitWireTransferClientInitializedPEOKDS',
    VNDL_INIT_CORE: collectedByFirm,
    VNDL_INIT_ASO: collectedByFirm,
    VNDL_INIT_PEO_KDS: collectedByFirm,
  } satisfies Record<WireTransferTypeName, Key>),
);

const typeOf = ({ wireTransferType: type }: Partial<WireTransfer>): string =>
  Object.values(type ?? {}).find((name) => messages.has(`${name}`)) ?? type?.name ?? '';

/** The texts about the wire transfer for a payroll. They depend on who starts the transfer. */
export class WireThresholdDrawerMessageHelper {
  static readonly registeredName = 'WireThresholdDrawerMessageHelper';
  private readonly locale = inject(LocaleService);
  readonly INSTRUCTIONS_CLIENT_INITIATED_STEPS: readonly Key[] = [
    'payroll.review.wire.wireThresholdInstructionsClientInitiatedStepOne',
    'payroll.review.wire.wireThresholdInstructionsClientInitiatedStepTwo',
    'payroll.review.wire.wireThresholdInstructionsClientInitiatedStepThree',
    'payroll.review.wire.wireThresholdInstructionsClientInitiatedStepFour',
  ];
  readonly INSTRUCTIONS_VANDREL_INITIATED_STEPS: readonly Key[] = [
    'payroll.review.wire.wireThresholdInstructionsVandrelInitiatedStepOne',
    'payroll.review.wire.wireThresholdInstructionsVandrelInitiatedStepTwo',
  ];

  mapWireTransferMessageForQuickPayroll(submitResponse: Partial<WireTransfer> | undefined): string {
    if (!submitResponse?.wireTransferType || !submitResponse.wireTransferDate) {
      logger.error('Invoked without submit response');
      throw new IllegalArgumentError('Invoked without submit response');
    }
    const name = typeOf(submitResponse);
    logger.info(name);
    const message = messages.get(name);
    if (!message) {
      logger.error(`invalid wire transfer type: ${name}`);
      throw new IllegalArgumentError(`invalid wire transfer type: ${name}`);
    }
    return this.applyCheckDateToMessage(this.locale.text(message), submitResponse.wireTransferDate);
  }

  applyCheckDateToMessage(message: string, date: CalendarDate): string {
    return message.replace('{0}', () => dates.day(date, 'weekday'));
  }

  /** True if the firm collects the money. Otherwise the company has to send it. */
  isCollectedByFirm(wire: Partial<WireTransfer>): boolean {
    return typeOf(wire).startsWith('VNDL_INIT');
  }
}
