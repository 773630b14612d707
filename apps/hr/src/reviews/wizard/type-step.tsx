import { QelVisualPickerGroup } from '@vandrel/framework/kit/visual-picker-group';
import { observer } from 'mobx-react-lite';
import { reviewWizardAnalytics } from '../analytics/wizard-analytics';
import { kindWord } from '../analytics/words';
import type { ScheduleKind } from '../model/days';
import { StepForm } from './step-form';
import { useDraft } from './wizard';

const textPrefix = 'vandrel.app.humanresources';
const picker = `${textPrefix}.views.reviewTypeView.visualPicker`;

const kinds = [
  { value: 'custom', icon: 'quon-i-time-calendar-01', autoId: `${picker}.customSchedule` },
  { value: 'anniversary', icon: 'quon-i-shape-starshining-01', autoId: `${picker}.anniversary` },
  { value: 'newhire', icon: 'quon-i-people-people-01', autoId: `${picker}.newHire` },
] as const satisfies readonly { value: ScheduleKind; icon: string; autoId: string }[];

export const TypeStep = observer(function TypeStep() {
  const draft = useDraft();
  const choose = (kind: string) => {
    draft.setKind(kind as ScheduleKind);
    const { schedules, isCopy = false } = draft.review;
    reviewWizardAnalytics.chooseKind(kindWord(schedules.scheduleType), isCopy);
  };
  return (
    <StepForm
      step="type"
      title={`${textPrefix}.performanceReviews.type.title`}
      description={`${textPrefix}.performanceReviews.type.description`}
      autoIds={{
        card: `${textPrefix}.views.reviewTypeView`,
        title: `${textPrefix}.performanceReviews.wizardHeader.header.text`,
        description: `${textPrefix}.performanceReviews.wizardHeader.subHeader`,
      }}
    >
      <QelVisualPickerGroup
        name="scheduleTypes"
        label={`${textPrefix}.performanceReviews.type.title`}
        required
        value={draft.scheduleKind}
        options={kinds.map((kind) => ({
          ...kind,
          header: `reviews.kind.${kind.value}`,
          description: `reviews.kind.${kind.value}.text`,
        }))}
        onChange={choose}
      />
    </StepForm>
  );
});
