import './posting.css';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import { QelCapsule } from '@vandrel/framework/kit/capsule';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { codeText, useText } from '@vandrel/framework/locale';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import type { ReactNode } from 'react';
import type { HiringManager, JobDetails, PipelineStage, Salary } from '../records';
import type { Key } from '../texts/en';
import { Description } from './description';
import { avatarOf, stageSequenceText } from './job-record';

/** Formats an amount. Older postings may have a text here, which stays unchanged. */
const dollars = (amount: string) =>
  Number.isNaN(Number(amount)) ? amount : qelBigDecimalToCurrency(new BigDecimal(amount));

export function Pay({ minimumPay, maximumPay, payPeriod }: Salary) {
  const text = useText<Key>();
  const minimum = minimumPay && dollars(minimumPay);
  const maximum = maximumPay && dollars(maximumPay);
  let amount = minimum;
  if (maximum) {
    amount = minimum
      ? text('hiring.pay.range', minimum, maximum)
      : text('hiring.pay.upTo', maximum);
  }
  return text('hiring.pay.per', amount, codeText('hiring.per.', payPeriod));
}

interface DetailsProps {
  details: Partial<JobDetails>;
  /** The name of the location. */
  location?: string;
  /** True if the title is already shown above. */
  withoutTitle?: boolean;
  /** The automation ID of the card. */
  autoId?: string;
}

export function DetailsFacts({ details, location, withoutTitle, autoId }: DetailsProps) {
  const { title, type, workplaceType, salary, description } = details;
  const idOf = (part: string) => autoId && `${autoId}.${part}`;
  return (
    <>
      <Facts>
        {!withoutTitle && (
          <Fact label="hiring.job">
            <span data-vndlautoid={idOf('job.title')}>{title || '–'}</span>
          </Fact>
        )}
        <Fact label="hiring.location">
          <span data-vndlautoid={idOf('job.locationName')}>{location || '–'}</span>
        </Fact>
        <Fact label="jobs.type">
          <span data-vndlautoid={idOf(type ? 'jobType.value' : 'jobType.empty')}>
            {type ? codeText('jobs.type.', type) : '–'}
          </span>
        </Fact>
        {workplaceType && (
          <Fact label="hiring.workplace">{codeText('hiring.workplace.', workplaceType)}</Fact>
        )}
        <Fact label="hiring.pay">
          {salary?.minimumPay || salary?.maximumPay ? <Pay {...salary} /> : '–'}
        </Fact>
      </Facts>
      {description && (
        <div data-vndlautoid={idOf('job.description')}>
          <Description text={description} />
        </div>
      )}
    </>
  );
}

interface ProcessProps {
  /** The name of the template from which the stages were copied, if known. */
  template?: string;
  stages: readonly Pick<PipelineStage, 'name' | 'isFinal'>[];
  managers: readonly HiringManager[];
  questionnaire?: string;
  /** The questions of the questionnaire. */
  questions?: ReactNode;
  /** The automation ID of the card. */
  autoId: string;
}

/** Shows the stages, the hiring managers and the questionnaire of a job. */
export const ProcessFacts = ({
  template,
  stages,
  managers,
  questionnaire,
  questions,
  autoId,
}: ProcessProps) => (
  <Facts>
    <Fact label="hiring.stages">
      <span data-vndlautoid={`${autoId}.jobStagesTitle`}>
        {template && <strong>{template}: </strong>}
        {stageSequenceText(stages) || '–'}
      </span>
    </Fact>
    <Fact label="hiring.managers">
      <span className="hiring-managers" data-vndlautoid={`${autoId}.managersTitle`}>
        {managers.map((manager, index) => (
          <QelCapsule
            key={index}
            text={manager.displayText}
            avatar={{ ...avatarOf(manager), autoId: `${autoId}.avatar` }}
            disabled={manager.hasHiringAdministration === false}
          />
        ))}
        {managers.length === 0 && '–'}
      </span>
    </Fact>
    <Fact label="hiring.questionnaire">
      <span data-vndlautoid={`${autoId}.jobQuestionnaireTitle`}>{questionnaire || '–'}</span>
      {questions}
    </Fact>
  </Facts>
);
