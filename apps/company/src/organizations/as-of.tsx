import { addDays, type Day, today } from '@vandrel/core/day';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelField } from '@vandrel/framework/kit/field';
import { QelForm } from '@vandrel/framework/kit/form';
import { useText } from '@vandrel/framework/locale';
import { PictureBanner } from '@vandrel/quon/view/picture-banner';
import { observer } from 'mobx-react-lite';
import { useId, useState } from 'react';
import { ids } from './ids';
import type { StructureStage } from './structure-stage';
import type { OrgKey } from './texts/en';

/** The form accepts no days beyond ten years, because nothing was entered for them. */
const daysInTenYears = 3653;
/** A date that was entered but not applied doesn't count as an unsaved change. */
const neverDiffers = () => false;

/** The form to choose the day for which the structure is shown. */
export function AsOfForm({ stage }: { stage: StructureStage }) {
  const text = useText<OrgKey>();
  const dates = useDates();
  const id = useId();
  const [day, setDay] = useState(stage.effectiveDate);
  const firstDay = addDays(today(), -daysInTenYears);
  const lastDay = addDays(today(), daysInTenYears);
  return (
    <QelForm
      id={id}
      isDirty={neverDiffers}
      className="org-as-of"
      autoId={ids.EFFECTIVITY_PICKER_FORM}
      onSubmit={() => stage.viewAsOf(day)}
    >
      <QelField
        name="effectiveDate"
        label="entOrg.viewAsOfLabel"
        error={text('entOrg.requiredValidation', dates.day(firstDay), dates.day(lastDay))}
        value={day}
        onChange={setDay}
      >
        {(control) => <input {...control} type="date" required min={firstDay} max={lastDay} />}
      </QelField>
      <QelButton type="submit" text="entOrg.apply" />
    </QelForm>
  );
}

/** Says that the structure is that of another day. */
export const AsOfBanner = observer(function AsOfBanner({
  day,
  onReset,
}: {
  day: Day;
  onReset(): void;
}) {
  const text = useText<OrgKey>();
  const dates = useDates();
  return (
    <PictureBanner
      icon="quon-i-time-calendar-01"
      title={text('entOrg.viewAsOfBannerTitle', dates.day(day, 'short'))}
      text="entOrg.viewAsOfBannerMessage"
    >
      <QelButton text="entOrg.resetDate" onClick={onReset} />
    </PictureBanner>
  );
});
