import './jobs.css';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { EditFields, SaveButton } from '@vandrel/framework/kit/edit-fields';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { useText } from '@vandrel/framework/locale';
import { openOutside } from '@vandrel/framework/open-outside';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { boardPage } from './board';
import { applyMethods, jobTypes, payPeriods } from './codes';
import { jobBoardAnalytics } from './job-board-analytics';
import { addressPatterns, type JobForm, type PayField, payFault } from './job-form';
import { type PostingResult, PostJobController } from './post-controller';
import { SponsorCard } from './sponsor-card';
import type { Key } from './texts/en';

export type { PostJobDrawerContext } from './post-controller';

const optionsOf = <Code extends string>(codes: Record<string, Code>, prefix: string) =>
  Object.values(codes).map((code) => [code, `${prefix}.${code}`] as const);

export const PostJobDrawer = observer(function PostJobDrawer() {
  const controller = useController(() => new PostJobController());
  const { edit, drawer, postingResult } = controller;
  const leave = (cause: string) => () =>
    void drawer.goBack(undefined, cause).catch(() => undefined);
  if (postingResult) {
    return (
      <DrawerFrame title="jobs.post">
        <Outcome
          postingResult={postingResult}
          onAnother={() => controller.startAgain()}
          onDone={leave('saved')}
        />
      </DrawerFrame>
    );
  }
  return (
    <DrawerFrame
      title="jobs.post"
      actions={
        <>
          <QelButton kind="tertiary" text="qel.core.label.cancel" onClick={leave('cancel')} />
          <SaveButton edit={edit} text="jobs.postIt" />
        </>
      }
    >
      <EditFields edit={edit} className="jobs-form">
        {(form) => <Fields controller={controller} form={form} />}
      </EditFields>
    </DrawerFrame>
  );
});

interface FieldsProps {
  controller: PostJobController;
  form: JobForm;
}

const Fields = observer(function Fields({ controller, form }: FieldsProps) {
  const text = useText<Key>();
  const { edit, stage } = controller;
  const isEmail = form.applyMethod === applyMethods.email;
  return (
    <>
      <QelField {...edit.field('title')} label="jobs.title" required error="jobs.titleMissing" />
      <QelField
        {...edit.field('jobLocation')}
        label="jobs.location"
        required
        error="jobs.locationMissing"
      >
        {(control) => (
          <input
            {...control}
            placeholder={text(
              'vandrel.app.humanresources.postingJob.details.jobLocation.placeholder',
            )}
          />
        )}
      </QelField>
      <QelField
        {...edit.field('jobType')}
        label="jobs.type"
        options={optionsOf(jobTypes, 'jobs.type')}
      />
      <QelField
        {...edit.field('description')}
        label="jobs.description"
        rows={6}
        required
        error="jobs.descriptionMissing"
      />

      <fieldset>
        <legend>{text('jobs.salary')}</legend>
        <QelCheck {...edit.field('hasSalary')} label="jobs.salary.show" className="jobs-whole" />
        {form.hasSalary && (
          <div className="jobs-pair">
            <PayAmount
              controller={controller}
              form={form}
              field="minimumPay"
              label="jobs.salary.from"
            />
            <PayAmount
              controller={controller}
              form={form}
              field="maximumPay"
              label="jobs.salary.to"
            />
            <QelField
              {...edit.field('payPeriod')}
              label="jobs.salary.per"
              options={optionsOf(payPeriods, 'jobs.salary.per')}
            />
          </div>
        )}
      </fieldset>

      <fieldset>
        <legend>{text('jobs.apply')}</legend>
        <div className="jobs-pair jobs-whole">
          <QelField
            {...edit.field('applyMethod')}
            label="jobs.apply.method"
            options={optionsOf(applyMethods, 'jobs.apply')}
          />
          <QelField
            {...edit.field('applyAddress')}
            label={isEmail ? 'jobs.apply.EMAIL.address' : 'jobs.apply.URL.address'}
            required
            error={isEmail ? 'jobs.apply.EMAIL.wrong' : 'jobs.apply.URL.wrong'}
          >
            {(control) => (
              <input
                {...control}
                type={isEmail ? 'email' : 'url'}
                pattern={addressPatterns[form.applyMethod]}
              />
            )}
          </QelField>
        </div>
        <QelCheck {...edit.field('isResumeRequired')} label="jobs.resume" />
      </fieldset>

      <SponsorCard
        sponsorship={form.jobSponsorship}
        stage={stage}
        onChange={(jobSponsorship) => edit.change({ jobSponsorship })}
      />
    </>
  );
});

interface PayAmountProps extends FieldsProps {
  field: PayField;
  label: Key;
}

const PayAmount = observer(function PayAmount({ controller, form, field, label }: PayAmountProps) {
  const fault = payFault(form, field, controller.lastPay);
  return (
    <QelFigureField
      {...controller.edit.field(field)}
      onChange={(typed) => controller.typePay(field, typed)}
      label={label}
      required={field === 'minimumPay'}
      error={`jobs.salary.${fault ?? 'required'}`}
      read={(typed) => (fault ? undefined : typed)}
    />
  );
});

const failure = 'vandrel.app.humanresources.components.jobPosting.jobSponsorshipFailureCard';
const failureIds = { icon: 'icon', title: 'message.title', subtitle: 'message.content' };

interface OutcomeProps {
  postingResult: PostingResult;
  onAnother(): void;
  onDone(): void;
}

/** Shows the result, and what the user can do next. */
function Outcome({
  postingResult: { title, notSponsoredReasons, maybeSponsored, isAsFirstSent },
  onAnother,
  onDone,
}: OutcomeProps) {
  const text = useText<Key>();
  const outcome = maybeSponsored ? 'jobs.maybeSponsored' : 'jobs.notSponsored';
  const [hasOpenedPage, setHasOpenedPage] = useState(false);
  const page = boardPage('sponsor');
  const manage = async () => {
    jobBoardAnalytics.manageFromPosted(page);
    await openOutside(page, '_system');
    setHasOpenedPage(true);
  };
  const postAnotherButton = (
    <QelButton autoId={`${failure}.button.post.job`} onClick={onAnother}>
      <span data-vndlautoid={`${failure}.button.post.job.label`}>{text('jobs.postAnother')}</span>
    </QelButton>
  );
  return (
    <div className="jobs-form">
      {isAsFirstSent && <QelAlert status="WARNING" text="jobs.asFirstSent" />}
      {notSponsoredReasons ? (
        <QelEmptyStateMessage
          icon="notification-exclamation-triangle"
          title={text(outcome, title)}
          autoId={failure}
          partIds={failureIds}
        >
          {notSponsoredReasons.map((reason) => (
            <p key={reason}>{reason}</p>
          ))}
          <p data-vndlautoid={`${failure}.message.content`}>{text(`${outcome}.text`)}</p>
          <div className="jobs-buttons">
            {postAnotherButton}
            {page && !hasOpenedPage && (
              <QelButton
                kind="primary"
                icon="link-out"
                text={`${outcome}.manage`}
                autoId={`${failure}.button.manage.job.label`}
                onClick={() => void manage()}
              />
            )}
            {(hasOpenedPage || !page) && (
              <QelButton kind="primary" text="jobs.done" onClick={onDone} />
            )}
          </div>
        </QelEmptyStateMessage>
      ) : (
        <QelEmptyStateMessage
          icon="notification-checked"
          title={text('jobs.isPosted', title)}
          description="jobs.isPosted.text"
        >
          <div className="jobs-buttons">
            {postAnotherButton}
            <QelButton kind="primary" text="jobs.done" onClick={onDone} />
          </div>
        </QelEmptyStateMessage>
      )}
    </div>
  );
}
