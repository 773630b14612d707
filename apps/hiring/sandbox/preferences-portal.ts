import { type Routes, refuse } from '@vandrel/sandbox/area';
import { refuseInfectedFile } from '@vandrel/sandbox/uploads';
import type { World } from '@vandrel/sandbox/world';
import { kebabCase } from 'es-toolkit';
import { type imageFormats, maxImageBytes, portalImageTypes } from '../src/preferences/codes';
import type { JobPortal, JobPortalDraft } from '../src/preferences/records';
import { faultsOf, refuseWith } from './postings-input';
import { configurationsOf } from './postings-rights';
import type { AreaRequest } from './preferences';

const longest = { companyName: 200, description: 5000 };

export interface KeptImage {
  /** Each image has a new ID and address, because browsers cache images by address. */
  id: string;
  type: (typeof imageFormats)[number];
  content: Uint8Array;
}
type ImageName = 'logo' | 'photo';
export interface KeptPortal extends JobPortalDraft, Partial<Record<ImageName, KeptImage>> {
  caid: string;
}

/** The job portals of all companies, because no two can have the same address. */
export const portalsOf = (world: World): KeptPortal[] =>
  world.sharedBook('job portals', () =>
    world.companies
      .filter((company) => configurationsOf(company).length > 0)
      .map(({ caid, name }) => ({ caid, companyName: name, urlName: kebabCase(name) })),
  );

export const portalSitePath = '/sandbox/outside/jobs';
export const imageAddress = ({ id }: KeptImage): string => `${portalSitePath}/images/${id}`;

function record({ caid: _, logo, photo, ...portal }: KeptPortal): JobPortal {
  return {
    ...portal,
    logo: logo && imageAddress(logo),
    photo: photo && imageAddress(photo),
    url: `${portalSitePath}/${portal.urlName}`,
  };
}

const portalOf = ({ world, company }: AreaRequest) =>
  portalsOf(world).find(({ caid }) => caid === company.caid)!;

function save(asked: AreaRequest): JobPortal {
  const { body, world } = asked;
  const portal = portalOf(asked);
  const text = (name: keyof JobPortalDraft) => `${body?.[name] ?? ''}`.trim();
  const companyName = text('companyName');
  const description = text('description');
  const urlName = text('urlName');
  const color = text('color');
  const faults = faultsOf([
    [!companyName, 'companyName', 'HIRE521'],
    [companyName.length > longest.companyName, 'companyName', 'HIRE500', longest.companyName],
    [description.length > longest.description, 'description', 'HIRE500', longest.description],
    [!/^(?=.{3,60}$)[a-z\d]+(-[a-z\d]+)*$/.test(urlName), 'urlName', 'HIRE522'],
    [
      portalsOf(world).some((other) => other !== portal && other.urlName === urlName),
      'urlName',
      'HIRE523',
    ],
    [color && !/^#[\da-f]{6}$/i.test(color), 'color', 'HIRE524'],
  ]);
  if (faults.length > 0) return refuseWith(faults, asked);
  const content = {
    companyName,
    description: description || undefined,
    urlName,
    color: color || undefined,
  };
  return record(Object.assign(portal, content));
}

/** Returns the format of an image by its content. The file name may be wrong. */
function formatOf(content: Uint8Array): KeptImage['type'] | undefined {
  const begins = (...bytes: number[]) => bytes.every((byte, index) => content[index] === byte);
  if (begins(0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a)) return 'image/png';
  return begins(0xff, 0xd8, 0xff) ? 'image/jpeg' : undefined;
}

const names: Readonly<Record<string, ImageName>> = {
  [portalImageTypes.logo]: 'logo',
  [portalImageTypes.photo]: 'photo',
};
/**
 * Images are saved separately from the texts, so that a new image doesn't conflict with texts that
 * are being edited.
 */
const aboutImage =
  (work: (asked: AreaRequest, portal: KeptPortal, name: ImageName) => unknown) =>
  async (asked: AreaRequest) => {
    const name = names[asked.parameters['type'] ?? ''] ?? refuse(404);
    const portal = portalOf(asked);
    await work(asked, portal, name);
    return record(portal);
  };

async function addImage(asked: AreaRequest, portal: KeptPortal, name: ImageName): Promise<void> {
  const form = await asked.request.formData();
  const file = form.get('file');
  if (!(file instanceof File)) return refuse(400, { reason: 'The file is called "file".' });
  if (file.size > maxImageBytes)
    return refuseWith(
      { id: 'HIRE526', args: [`${maxImageBytes / 1024 ** 2}`], field: 'file' },
      asked,
    );
  const content = new Uint8Array(await file.arrayBuffer());
  const type = formatOf(content) ?? refuseWith({ id: 'HIRE525', field: 'file' }, asked);
  refuseInfectedFile(file);
  portal[name] = { id: crypto.randomUUID(), type, content };
}

const portal = '/canman-rem/account/:caid/jobPortal';
export const portalRoutes: Routes<'hiringPreferences'> = {
  [`GET ${portal}`]: (asked) => record(portalOf(asked)),
  [`PUT ${portal}`]: save,
  [`POST ${portal}/image/:type`]: aboutImage(addImage),
  [`DELETE ${portal}/image/:type`]: aboutImage((_, kept, name) => {
    kept[name] = undefined;
  }),
};
