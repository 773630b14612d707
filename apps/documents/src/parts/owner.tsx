import { initials } from '@vandrel/core/person-name';
import { QelAvatar, type QelAvatarProps } from '@vandrel/framework/kit/avatar';
import { nameOfOwner } from '../data/name';
import type { PersonRecord } from '../data/records';

interface OwnerProps extends Pick<QelAvatarProps, 'size' | 'autoId'> {
  owner: PersonRecord;
  weid: string;
}

export function OwnerPicture({ owner, weid, size, autoId }: OwnerProps) {
  const { companyContractor, firstName, lastName, photoId } = owner;
  return (
    <QelAvatar
      size={size}
      autoId={autoId}
      imageId={photoId}
      avatarKey={weid}
      initials={companyContractor ? initials(nameOfOwner(owner)) : initials(firstName, lastName)}
      round={!companyContractor}
    />
  );
}

/**
 * Shows whose documents a drawer is about, below its title. With `documentName` it also names the
 * document.
 */
export const Owner = ({
  owner,
  weid,
  autoId,
  documentName,
}: Partial<OwnerProps> & { documentName?: string }) => (
  <span className="documents-owner">
    {owner && weid && (
      <OwnerPicture size="small" owner={owner} weid={weid} autoId={`${autoId}.avatar`} />
    )}
    {[owner && nameOfOwner(owner), documentName].filter(Boolean).join(' · ')}
  </span>
);
