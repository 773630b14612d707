import type { ApplicationInfo } from '@vandrel/framework/global-state';
import type { UserInfoHelper } from '@vandrel/framework/user';
import { partition, sortBy } from 'es-toolkit';
import { appName, nameOf } from '../frame/app-name';
import type { LeftNavLink } from './link-icon-service';

type Entry = ApplicationInfo | LeftNavLink;

/** An entry of the navigation. An application has an `id`, a link to another site has a `url`. */
export interface LeftNavItem {
  id?: string;
  url?: string;
  autoId: string;
  text: string;
  icon?: string;
  type?: string;
  linkId?: string;
  linkContextId?: string;
  disabled?: boolean;
}

export interface LeftNavGroup {
  id: number;
  /** The key of the text. */
  label: string;
  items: readonly LeftNavItem[];
}

const otherLabel = 'OTHER';
/** The labels in this group have the same keys as those of entries without a group. */
const otherGroupCode = 5;

const isLink = (entry: Entry): entry is LeftNavLink => entry.type === 'link';

/**
 * Groups applications and links by product, in display order. Links without a product come last.
 */
export function groupApplications(
  apps: readonly ApplicationInfo[],
  links: readonly LeftNavLink[],
  helper: UserInfoHelper,
): LeftNavGroup[] {
  const [groupedLinks, ungroupedLinks] = partition(links, (link) => link.groupCode !== undefined);
  const groups = helper.getGroupsByProducts<Entry>([...apps, ...groupedLinks]);
  if (!groups.some(({ label }) => label === otherLabel))
    groups.push({ id: 10, order: 10, label: otherLabel, applications: [] });
  const navGroups = sortBy(groups, ['order']).map(({ id, label, applications }) => {
    const entries = label === otherLabel ? [...applications, ...ungroupedLinks] : applications;
    return { id, label, items: entries.map(toUIApp) };
  });
  return navGroups.filter(({ items }) => items.length > 0);
}

function toUIApp(entry: Entry): LeftNavItem {
  if (isLink(entry)) {
    const { url, name, groupCode = otherGroupCode, isLinkDisabled } = entry;
    const text = nameOf(entry, groupCode === otherGroupCode ? `other.${name}` : entry.id);
    return { url, autoId: name, text, icon: 'library', disabled: isLinkDisabled };
  }
  const { id, icon, type, linkId, linkContextId } = entry;
  return { id, autoId: id, text: appName(entry), icon, type, linkId, linkContextId };
}
