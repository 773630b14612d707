import { initials, lastNameFirst } from '@vandrel/core/person-name';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { useText } from '@vandrel/framework/locale';
import { useState } from 'react';
import type { Acknowledgement, CompletedAssessment } from '../../data/assessments';
import { dayIn } from '../../reviews/model/local-time';
import type { Key } from '../texts/en';
import { latestFirst, shortenComment, signersInOrder } from './former';

const name = 'vandrel.app.humanresources.performanceReview.assessmentDrawer';

export function SupervisorComments({ comment }: { comment: string | undefined }) {
  const text = useText<Key>();
  const [isWhole, setIsWhole] = useState(false);
  const id = `${name}.supervisorCommentCard`;
  const short = shortenComment(comment ?? '');
  const toggleText = isWhole ? 'showLess' : 'showMore';
  const toggleButton = (
    <QelButton
      kind="tertiary"
      size="small"
      text={`${id}.${toggleText}`}
      autoId={`${id}.${toggleText}`}
      onClick={() => setIsWhole(!isWhole)}
    />
  );
  return (
    <QelCard
      autoId={id}
      header="assessments.supervisorComments"
      actions={short !== comment && comment ? toggleButton : undefined}
    >
      {comment ? (
        <p className="assessments-words">{isWhole ? comment : short}</p>
      ) : (
        <p className="reviews-note">{text('assessments.nothingWritten')}</p>
      )}
    </QelCard>
  );
}

export function GoalsCard({ goals }: { goals: NonNullable<CompletedAssessment['goals']> }) {
  const text = useText<Key>();
  const dates = useDates();
  return (
    <QelCard autoId={`${name}.assessmentMutualGoalsCard`} header="assessments.goals">
      {goals.length > 0 ? (
        <ul className="assessments-questions">
          {latestFirst(goals).map(({ goal, targetDate }, index) => {
            const day = dayIn(targetDate);
            return (
              <li key={index}>
                <p>{goal}</p>
                {day && <small>{dates.day(day)}</small>}
              </li>
            );
          })}
        </ul>
      ) : (
        <p className="reviews-note">{text('assessments.goals.none')}</p>
      )}
    </QelCard>
  );
}

export function AcknowledgementsCard({
  acknowledgements,
}: {
  acknowledgements: readonly Acknowledgement[];
}) {
  const text = useText<Key>();
  const dates = useDates();
  const id = `${name}.assessmentHroAcknowledgementsCard`;
  const header = `${name}.hroAcknowledgementsCard.header` as const;
  return (
    <QelCard autoId={id} header={`${name}.HroAcknowledgementsCard.title`}>
      {acknowledgements.length > 0 ? (
        <table className="assessments-signers">
          <thead>
            <tr>
              <th>{text(`${header}.name`)}</th>
              <th>{text(`${header}.role`)}</th>
              <th>{text(`${header}.acknowledgedDate`)}</th>
            </tr>
          </thead>
          <tbody>
            {signersInOrder(acknowledgements).map(
              ({ signatureType, signerDetails, dateTimeSigned }, index) => {
                const { familyName, givenName } = signerDetails?.name ?? {};
                const role = roles[signatureType ?? ''];
                return (
                  <tr key={index} data-vndlautoid={`${id}.acknowledgement.${index}`}>
                    <td>
                      <QelAvatar
                        size="small"
                        imageId={signerDetails?.photoId}
                        initials={initials(familyName, givenName)}
                      />
                      {lastNameFirst(familyName, givenName)}
                    </td>
                    <td>{role ? text(role) : signatureType}</td>
                    <td>{dates.day(dayIn(dateTimeSigned))}</td>
                  </tr>
                );
              },
            )}
          </tbody>
        </table>
      ) : (
        <QelEmptyStateMessage
          title={`${name}.hroAcknowledgementsCard.emptyState.title`}
          description={`${name}.hroAcknowledgementsCard.emptyState.description`}
        />
      )}
    </QelCard>
  );
}

const roles: Partial<Record<string, Key>> = {
  Employee: 'assessments.role.employee',
  Supervisor: 'assessments.role.supervisor',
  Manager: 'assessments.role.manager',
};
