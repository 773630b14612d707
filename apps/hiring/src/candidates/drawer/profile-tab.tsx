import { QelCard } from '@vandrel/framework/kit/card';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { compact } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { DetailsFacts } from '../../posting/facts';
import { OffersCard } from '../offers/offers-card';
import { useOpenedCandidate } from '../opened/opened-candidate';
import type { Key } from '../texts/en';
import { DocumentsCard } from './documents-card';
import { PersonalCard } from './personal-card';

export const ProfileTab = observer(function ProfileTab() {
  const { canSeeOffers } = useOpenedCandidate().candidate;
  return (
    <div className="candidate-cards">
      <AnswersCard />
      <DocumentsCard />
      {canSeeOffers && <OffersCard />}
      <PersonalCard />
      <BackgroundCard />
      <JobCard />
    </div>
  );
});

const line = (...parts: (string | undefined)[]) => compact(parts).join(' · ');

const BackgroundCard = observer(function BackgroundCard() {
  const text = useText<Key>();
  const period = (from?: string, to?: string) =>
    from && !to ? text('candidate.since', from) : compact([from, to]).join(' – ');
  const { experience = [], education = [] } = useOpenedCandidate().candidate.applicant;
  return (
    <QelCard header="candidate.background" autoId="professional-background-card">
      {experience.length + education.length === 0 && (
        <p className="candidate-hint">{text('candidate.background.none')}</p>
      )}
      {experience.length > 0 && (
        <section className="candidate-part">
          <h4>{text('candidate.experience')}</h4>
          <QelCardList>
            {experience.map(({ employer, title, from, to, description }, index) => (
              <li key={index}>
                <div>
                  <strong>{title || employer}</strong>
                  <p className="candidate-hint">{line(title && employer, period(from, to))}</p>
                  {description && <p className="candidate-words">{description}</p>}
                </div>
              </li>
            ))}
          </QelCardList>
        </section>
      )}
      {education.length > 0 && (
        <section className="candidate-part">
          <h4>{text('candidate.education')}</h4>
          <QelCardList>
            {education.map(({ school, degree, year }, index) => (
              <li key={index}>
                <div>
                  <strong>{degree || school}</strong>
                  <p className="candidate-hint">{line(degree && school, year)}</p>
                </div>
              </li>
            ))}
          </QelCardList>
        </section>
      )}
    </QelCard>
  );
});

const AnswersCard = observer(function AnswersCard() {
  const { answers = [] } = useOpenedCandidate().candidate;
  if (answers.length === 0) return null;
  return (
    <QelCard header="candidate.answers">
      <dl className="candidate-answers">
        {answers.map(({ question, answer }, index) => (
          <div key={index}>
            <dt>{question}</dt>
            <dd className="candidate-words">{answer || '–'}</dd>
          </div>
        ))}
      </dl>
    </QelCard>
  );
});

const jobCard = 'job-posting-details-card';
const JobCard = observer(function JobCard() {
  const { posting, candidate } = useOpenedCandidate();
  const { jobPostTitle, location } = candidate;
  return (
    <QelCard header="candidate.job" collapsible autoId={jobCard}>
      <QelLoad load={posting} header="candidate.job.failed">
        {(found) =>
          found?.details ? (
            <DetailsFacts details={found.details} location={location} autoId={jobCard} />
          ) : (
            <Facts>
              <Fact label="hiring.job">{jobPostTitle}</Fact>
              <Fact label="hiring.location">{location}</Fact>
            </Facts>
          )
        }
      </QelLoad>
    </QelCard>
  );
});
