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
import { loadRights, type Right } from '@vandrel/framework/rights';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { Key } from './texts/en';

/** The state of a tax center page: the user's rights and the company's tax number. */
class TaxVisit {
  readonly right = new Load(async (caid: string) => {
    const { taxCenter } = await loadRights(caid, settingsRights);
    return taxCenter;
  });
  readonly number = new Load((caid: string) => companyProfile.demographics({ caid }));

  connect({ company }: Place) {
    const caid = company?.caid ?? '';
    void this.enter(caid);
    return [this.right.end, this.number.end];
  }

  private async enter(caid: string) {
    await this.right.clearAndLoad(caid);
    const right = this.right.value;
    if (right?.visible) await this.number.clearAndLoad(caid);
    else if (right) openSettings('profile');
  }
}

export interface TaxPageProps {
  /** A text key, or the text itself. */
  title: string;
  /**
   * Shown below the title instead of the company's number. With `showsEmployerNumber`, both are
   * shown.
   */
  information?: ReactNode;
  showsEmployerNumber?: boolean;
  /** The link that leads back. By default, it opens the tax center. */
  back?: { text: string; open(): void };
  /** The last part of the link's test id, after the `testId`. */
  backId?: string;
  actions?: ReactNode;
  /**
   * The test id of the header. Its parts have the ids `${testId}.backButton`, `${testId}.title`,
   * `${testId}.ein` and `${testId}.description`.
   */
  testId: string;
  /**
   * The content of the page. It is drawn after the rights are loaded, and only if the user may see
   * the page.
   */
  children: ReactNode | ((right: Right) => ReactNode);
}

/**
 * The frame of a tax center page. The page has to call `useSubappRegistration` itself, unless it
 * uses `Steps`. Users without access are sent to the company settings.
 */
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
  const { text: backText, open } = back ?? {
    text: 'taxes.title',
    open: () => openSettings('taxcenter'),
  };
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
      <QelLoad
        className="quon-layout-macro-col-one"
        load={visit.right}
        skeleton={<QelSkeleton className="zrt-container" />}
      >
        {(right) => {
          if (right.visible) return typeof children === 'function' ? children(right) : children;
          return (
            <QelEmptyStateMessage
              icon="lock-locked"
              title="taxes.closed"
              description="taxes.closedText"
            />
          );
        }}
      </QelLoad>
    </div>
  );
});

/**
 * The company's tax number. Hidden if it is missing or can't be loaded. If the owner uses their own
 * Social Security number, it is hidden as well, because it is private.
 */
const EmployerNumber = observer(function EmployerNumber({
  visit,
  testId,
}: {
  visit: TaxVisit;
  testId: string;
}) {
  const text = useText<Key>();
  const { value } = visit.number;
  if (!value?.taxpayerIdNumber || value.taxpayerIdType?.code === taxIdTypes.person) return null;
  return (
    <span data-testid={testId}>
      {text('taxes.ein')}{' '}
      <TaxId
        {...value}
        lastDigitsText="taxes.einEnds"
        showsAllDigits={visit.right.value?.isEnabled}
      />
    </span>
  );
});
