import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { PictureBanner } from '@vandrel/quon/view/picture-banner';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { dayText } from '../../shared/typed-cell';
import { ids } from '../ids';
import type { Key } from '../texts/en';
import { editCheckDate } from './check-date-dialog';
import { useImportPayroll } from './wizard';

const id = ids.IMPORT_PAYROLL;

interface ImportStepBannerProps {
  icon: string;
  title: Key;
  desc: Key;
  /** True if the check date can't be changed any more. */
  isFixed?: boolean;
  children?: ReactNode;
}

/** Shows the title of a step and the check date of the payroll. */
export const ImportStepBanner = observer(function ImportStepBanner({
  icon,
  title,
  desc,
  isFixed,
  children,
}: ImportStepBannerProps) {
  const text = useText<Key>();
  const wizard = useImportPayroll();
  const { draft, phase } = wizard.payroll;
  return (
    <PictureBanner
      icon={icon}
      title={title}
      text={text(desc, dayText(draft?.checkDate))}
      data-testid={id.BANNER}
    >
      {children}
      {!isFixed && !phase && (
        <QelButton
          kind="tertiary"
          text="retirement.import.payroll.edit.check.date"
          autoId={id.BUTTON.EDIT_CHECK_DATE}
          onClick={() => editCheckDate(wizard)}
        />
      )}
    </PictureBanner>
  );
});
