import { useText } from '@vandrel/framework/locale';
import { useNarrow } from '@vandrel/framework/narrow';
import { QuonStatus } from '@vandrel/quon/react/status';
import { PictureBanner } from '@vandrel/quon/view/picture-banner';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import type { Filing } from '../records';
import { ids } from './ids';
import { determineStatusIconVariant, displayFilingStatus, displayFormType } from './status';
import type { Key } from './texts/en';

const id = ids.COMPLIANCE;
/** In pixels. A narrower banner leaves some parts out. */
const fullWidth = 451;

interface BannerProps extends Pick<Filing, 'status' | 'formType' | 'filingYear'> {
  open5500(): void;
}

/** Reminds the user of a yearly return that has to be filed. */
export const Form5500Banner = observer(function Form5500Banner({
  status,
  formType,
  filingYear,
  open5500,
}: BannerProps) {
  const text = useText<Key>();
  const containerRef = useRef<HTMLDivElement>(null);
  const isNarrow = useNarrow(containerRef, fullWidth);
  const introduction = text('retirement.compliance.container.annual.forms.5500.dash.banner.desc');
  const task = text('retirement.compliance.container.annual.forms.5500.dash.banner.desc2');
  const badge = (slot?: 'end') =>
    status && (
      <QuonStatus
        slot={slot}
        data-variant={determineStatusIconVariant(status)}
        data-testid={id.BANNER_STATUS}
      >
        {displayFilingStatus(status)}
      </QuonStatus>
    );
  return (
    <div ref={containerRef}>
      <PictureBanner
        icon="quon-i-time-calendar-01"
        title={text(
          'retirement.compliance.container.annual.forms.5500.dash.banner.title',
          filingYear,
          displayFormType(formType),
        )}
        text={isNarrow ? task : `${introduction} ${task}`}
        data-testid={id.BANNER}
      >
        <div className="form5500-banner-end">
          {isNarrow && badge()}
          <ZrtButton data-variant="primary" data-testid={id.BANNER_BUTTON} onClick={open5500}>
            {text('retirement.compliance.container.annual.forms.5500.dash.banner.button')}
          </ZrtButton>
        </div>
        {!isNarrow && badge('end')}
      </PictureBanner>
    </div>
  );
});
