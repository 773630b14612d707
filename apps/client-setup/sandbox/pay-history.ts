import { xlsx } from '@vandrel/framework/spreadsheet';
import { area, type Routes, refuse, type SandboxRequest } from '@vandrel/sandbox/area';
import { fileAnswer } from '@vandrel/sandbox/file-answer';
import { refuseInfectedFile } from '@vandrel/sandbox/uploads';
import { startCase, upperFirst } from 'es-toolkit';
import { allowedExtensions, longestName, maxUploadBytes } from '../src/pay-history/history-service';
import { refuseWith } from './messages';
import { PayHistoryBook } from './pay-history-book';

declare module '@vandrel/sandbox/world' {
  interface Books {
    payHistory: PayHistoryBook;
  }
}
type AreaRequest = SandboxRequest<'payHistory'>;

function keepOptions(asked: AreaRequest): unknown {
  const refusal = asked.book.keepOptions(asked.body ?? {});
  return refusal ? refuseWith(refusal, asked) : { content: asked.book.history };
}

async function upload(asked: AreaRequest): Promise<unknown> {
  const form = await asked.request.formData();
  const file = form.get('file');
  const categories = form.getAll('categoryType').map(String);
  if (!(file instanceof File)) return refuse(400, { reason: 'Send the file as “file”.' });
  refuseInfectedFile(file);
  if (file.size > maxUploadBytes) {
    const maxMegabytes = maxUploadBytes / 1024 ** 2;
    return refuseWith({ id: 'SETUP325', args: [file.name, `${maxMegabytes}`] }, asked, 413);
  }
  const extension = file.name.toLowerCase().split('.').at(-1)!;
  const isUsable =
    file.name.length <= longestName && (allowedExtensions as readonly string[]).includes(extension);
  if (!isUsable) return refuseWith({ id: 'SETUP326', args: [file.name] }, asked);
  const knownCategories = asked.book.groups.flatMap((group) =>
    group.categories.map(({ categoryType }) => categoryType),
  );
  const areKnown = categories.every((category) => knownCategories.includes(category));
  if (categories.length === 0 || !areKnown) return refuseWith('SETUP327', asked);
  return { content: asked.book.add(file, categories, form.get('policyEndDate')?.toString()) };
}

const company = '/prior-payroll-rem/company/:caid';
/** Files are served without a sign-in. Anyone with the link can download them until it expires. */
const examples = `${company}/example-files`;

const routes: Routes<'payHistory'> = {
  [`GET ${company}/payhistoryoptions`]: ({ book: { history } }) => ({ content: history }),
  [`PUT ${company}/payhistoryoptions`]: keepOptions,
  [`PATCH ${company}/payhistoryoptions`]: (asked) =>
    asked.book.history ? keepOptions(asked) : refuse(404),
  [`GET ${company}/status`]: ({ book }) => ({ content: book.status }),
  [`GET ${company}/categories`]: ({ book }) => ({ content: book.groups }),
  [`GET ${company}/files`]: ({ book }) => ({ content: book.files }),
  [`POST ${company}/files`]: upload,
  [`DELETE ${company}/files/:fileId`]: ({ book, parameters: { fileId } }) => {
    const others = book.files.filter((file) => file.fileId !== fileId);
    if (others.length === book.files.length) return refuse(404);
    book.files = others;
  },
  [`GET ${company}/comments`]: ({ book }) => ({ content: book.comments }),
  [`GET ${company}/examples/:fileKey`]: ({ book, parameters: { caid, fileKey = '' } }) => {
    const category = book.categoryOf(fileKey) ?? refuse(404);
    const name = encodeURIComponent(`${upperFirst(startCase(category).toLowerCase())}.xlsx`);
    return {
      downloadLink: `${examples.replace(':caid', caid!)}/${fileKey}/${book.linkEnd}/${name}`,
    };
  },
  [`GET ${examples}/:fileKey/:until/:name`]: ({
    world,
    parameters: { fileKey = '', until, name = '' },
  }) => {
    if (!(Number(until) > world.now().getTime()))
      return refuse(403, { reason: 'This link has expired. Request a new one.' });
    const rows = fileKey.startsWith('template')
      ? []
      : [['Jo Doe', '2026-01-09', '1840.00', '402.16', '1437.84']];
    const sheet = {
      title: 'Earlier payrolls',
      columns: ['Employee', 'Check date', 'Gross', 'Taxes', 'Net'],
      rows,
    };
    return fileAnswer(
      xlsx(sheet),
      'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
      'attachment',
      name,
    );
  },
};

export const payHistory = area('payHistory', {
  canAsk: ({ kind }, { isNew }) => isNew === true && (kind === 'admin' || kind === 'staff'),
  book: (company, world) => new PayHistoryBook(company, world),
  routes,
  sandboxOnly: ['comments'],
  sometimesMissing: ['exampleFiles', 'createdByUserDetails'],
});
