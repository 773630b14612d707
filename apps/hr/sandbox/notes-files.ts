import { refuse, type SandboxUserRequest } from '@vandrel/sandbox/area';
import { fileAnswer } from '@vandrel/sandbox/file-answer';
import { createRefuseWith, refusalTranslator } from '@vandrel/sandbox/refusals';
import { refuseInfectedFile } from '@vandrel/sandbox/uploads';

export interface StoredFile {
  docId: string;
  content: File;
}

const refuseWith = createRefuseWith(
  refusalTranslator(
    { FILE101: 'The file is larger than 25 MB.' },
    { FILE101: 'El archivo ocupa más de 25 MB.' },
  ),
);
const largest = 25 * 1024 * 1024;

export function fileIn(form: FormData, asked: SandboxUserRequest): StoredFile | undefined {
  const content = form.get('attachment');
  if (!(content instanceof File)) return undefined;
  if (content.size > largest) return refuseWith('FILE101', asked);
  refuseInfectedFile(content);
  return { docId: crypto.randomUUID(), content };
}

export async function storedFileAnswer(
  file: StoredFile | undefined,
  docId: string | undefined,
): Promise<Response> {
  if (!file || file.docId !== docId) return refuse(404);
  const { content } = file;
  return fileAnswer(
    new Uint8Array(await content.arrayBuffer()),
    content.type || 'application/octet-stream',
    'attachment',
    content.name,
  );
}
