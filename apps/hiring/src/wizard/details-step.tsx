import { today } from '@vandrel/core/day';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelField } from '@vandrel/framework/kit/field';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useDeferredValue } from 'react';
import { workplaceTypes } from '../codes';
import { jobTypes, payPeriods } from '../job-board/codes';
import type { PayField } from '../job-board/job-form';
import { Description, isFormatted } from '../posting/description';
import { usePostingEditor } from './posting-editor';
import type { PostingForm } from './posting-form';
import { StepForm } from './step-form';
import type { Key } from './texts/en';
import { wizardAnalytics } from './wizard-analytics';

const optionsOf = (codes: Record<string, string>, prefix: string) =>
  Object.values(codes).map((code) => [code, `${prefix}${code}`] as const);

export const DetailsStep = observer(function DetailsStep() {
  const editor = usePostingEditor();
  const { field, change } = editor.edit!;
  const chooseType = (type: string) => {
    change({ type });
    wizardAnalytics.chooseType(!editor.isDraft, type);
  };
  return (
    <StepForm>
      {(form) => (
        <>
          <QelCard header="posting.details">
            <div className="posting-fields">
              <QelField
                {...field('title')}
                label="posting.title"
                required
                error="posting.title.missing"
              >
                {(control) => <input {...control} maxLength={200} />}
              </QelField>
              <div className="posting-pair">
                <QelField
                  {...field('type')}
                  onChange={chooseType}
                  label="posting.type"
                  required
                  error="posting.type.missing"
                  empty="posting.choose"
                  options={optionsOf(jobTypes, 'jobs.type.')}
                />
                <Location locationId={form.locationId} />
                <QelField
                  {...field('workplaceType')}
                  label="posting.workplace"
                  empty="posting.workplace.open"
                  options={optionsOf(workplaceTypes, 'hiring.workplace.')}
                />
              </div>
              <QelField
                {...field('description')}
                label="posting.description"
                rows={12}
                required
                error="posting.description.missing"
              />
              <FormattedDescription description={form.description} />
            </div>
          </QelCard>
          <QelCard header="posting.pay" description="posting.pay.text">
            <div className="posting-pair">
              <Pay name="minimumPay" label="jobs.salary.from" />
              <Pay name="maximumPay" label="jobs.salary.to" />
              <QelField
                {...field('payPeriod')}
                label="jobs.salary.per"
                empty={form.payPeriod ? undefined : 'posting.choose'}
                options={optionsOf(payPeriods, 'jobs.salary.per.')}
              />
            </div>
          </QelCard>
        </>
      )}
    </StepForm>
  );
});

/**
 * Shows a preview if the description contains markup, which happens if it comes from another
 * system.
 */
function FormattedDescription({ description }: Pick<PostingForm, 'description'>) {
  const text = useText<Key>();
  const shown = useDeferredValue(description);
  if (!isFormatted(shown)) return null;
  return (
    <section>
      <p className="posting-note">{text('posting.description.formatted')}</p>
      <Description text={shown} />
    </section>
  );
}

/**
 * The job's current location stays in the list, even if the company has closed it or the locations
 * couldn't be loaded.
 */
const Location = observer(function Location({ locationId }: Pick<PostingForm, 'locationId'>) {
  const { edit, stage } = usePostingEditor();
  const { locations } = stage;
  const openLocations = locations.filter(
    ({ id, endDate }) => id === locationId || !endDate || endDate >= today(),
  );
  const isKnown = !locationId || locations.some(({ id }) => id === locationId);
  return (
    <QelField
      {...edit!.field('locationId')}
      label="posting.location"
      required={locations.length > 0}
      error="posting.location.missing"
      empty={locations.length > 0 ? 'posting.choose' : 'posting.location.lost'}
      options={[
        ...openLocations.map(({ id, name }) => [id, name] as const),
        ...(isKnown ? [] : [[locationId, 'posting.location.unknown'] as const]),
      ]}
    />
  );
});

const Pay = observer(function Pay({ name, label }: { name: PayField; label: string }) {
  const editor = usePostingEditor();
  const fault = editor.faultOf(name);
  return (
    <QelFigureField
      {...editor.edit!.field(name)}
      label={label}
      error={fault && `jobs.salary.${fault}`}
      read={(typed) => (fault ? undefined : typed)}
    />
  );
});
