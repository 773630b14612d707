import { settingsRights, taxIdTypes } from '@vandrel/company/codes';
import { openSettings } from '@vandrel/company/open-settings';
import { companyProfile } from '@vandrel/company/profile';
import { TaxId } from '@vandrel/company/tax-id';
import { useController } from '@vandrel/framework/controller';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { type Right, rightsOf } from '@vandrel/framework/rights';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { Key } from './texts/en';

/** Somebody's visit to a page of the tax center: what they may do there, and the company's number. */
class TaxVisit {
  readonly right = new Load(async (caid: string) => (await rightsOf(caid, settingsRights)).taxCenter);
  readonly number = new Load((caid: string) => companyProfile.demographics({ caid }));

  connect({ company }: Place) {
    const caid = company?.caid ?? '';
    void this.enter(caid);
    return [this.right.end, this.number.end];
  }

  private async enter(caid: string) {
    await this.right.run(caid);
    const right = this.right.value;
    if (right?.visible) await this.number.run(caid);
    else if (right) openSettings('profile');
  }
}

export interface TaxPageProps {
  /** A key or a ready text. */
  title: string;
  /** Below the title, in place of the company's number, or above it. */
  information?: ReactNode;
  showsEmployerNumber?: boolean;
  /** Where the way back leads. Left out, to the tax center. */
  back?: { text: string; open(): void };
  /** How automation knows the way back, behind the `testId`. */
  backId?: string;
  /** Beside the title. */
  actions?: ReactNode;
  /** Under which automation finds the head and its parts: `${testId}.backButton`, `${testId}.title`, `${testId}.ein`, `${testId}.description`. */
  testId: string;
  /** Drawn once it is known what the user may do, for those who may look. */
  children: ReactNode | ((right: Right) => ReactNode);
}

/** The frame of a page of the tax center, which calls `useSubappRegistration` unless it has `Steps`. Whoever may not look is led to the settings. */
export const TaxPage = observer(function TaxPage({
  title,
  information,
  showsEmployerNumber = !information,
  back,
  backId = 'backButton',
  actions,
  testId,
  children,
}: TaxPageProps) {
  const visit = useController(() => new TaxVisit());
  const { text: backText, open } = back ?? { text: 'taxes.title', open: () => openSettings('taxcenter') };
  return (
    <div className="quon-layout-macro-col-one">
      <QelUnifiedHeader
        autoId={testId}
        titleKey={title}
        breadcrumb={
          <nav data-testid={`${testId}.breadcrumb`}>
            <BackLink text={backText} autoId={`${testId}.${backId}`} onClick={open} />
          </nav>
        }
        actions={actions}
        information={
          <>
            {information && <div data-testid={`${testId}.description`}>{information}</div>}
            {showsEmployerNumber && <EmployerNumber visit={visit} testId={`${testId}.ein`} />}
          </>
        }
      />
      <QelLoad className="quon-layout-macro-col-one" load={visit.right} skeleton={<QelSkeleton className="zrt-container" />}>
        {(right) =>
          right.visible ? (
            typeof children === 'function' ? (
              children(right)
            ) : (
              children
            )
          ) : (
            <QelEmptyStateMessage icon="lock-locked" title="taxes.closed" description="taxes.closedText" />
          )
        }
      </QelLoad>
    </div>
  );
});

/** Without one, or where it can't be had, there is nothing to say. That of a person who has no company's is nobody's business. */
const EmployerNumber = observer(function EmployerNumber({ visit, testId }: { visit: TaxVisit; testId: string }) {
  const text = useText<Key>();
  const { value } = visit.number;
  if (!value?.taxpayerIdNumber || value.taxpayerIdType?.code === taxIdTypes.person) return null;
  return (
    <span data-testid={testId}>
      {text('taxes.ein')} <TaxId {...value} lastDigitsText="taxes.einEnds" showsAllDigits={visit.right.value?.isEnabled} />
    </span>
  );
});
