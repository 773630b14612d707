import { Hono } from 'hono';
import { company } from './sample-people';
import { serviceTimestamp } from './sent';

/** Returns the smallest PDF file that shows a line of text. */
function pdf(text: string): string {
  const content = `BT /F1 24 Tf 72 700 Td (${text}) Tj ET`;
  const parts = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 612 792] /Contents 4 0 R /Resources << /Font << /F1 5 0 R >> >> >>',
    `<< /Length ${content.length} >>\nstream\n${content}\nendstream`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica >>',
  ];
  let file = '%PDF-1.4\n';
  const starts = parts.map((part, index) => {
    const start = file.length;
    file += `${index + 1} 0 obj\n${part}\nendobj\n`;
    return `${start}`.padStart(10, '0');
  });
  const table = ['0000000000 65535 f ', ...starts.map((start) => `${start} 00000 n `)].join('\n');
  return `${file}xref\n0 6\n${table}\ntrailer << /Size 6 /Root 1 0 R >>\nstartxref\n${file.length}\n%%EOF`;
}

export function documentsService() {
  const document = {
    id: 900,
    type: 'COMPANY',
    fullName: 'Safety in the bakery.pdf',
    fileExtension: 'pdf',
    mimeType: 'application/pdf',
    category: 'SAFETY',
    status: 'ACTIVE',
    createdOn: serviceTimestamp(Date.UTC(2026, 10, 2)),
  };
  const app = new Hono();
  app.get(`/company/documents/${company.caid}`, (c) => c.json([document]));
  app.get(`/categories/company/${company.caid}/:type`, (c) =>
    c.json([
      {
        categoryId: 'SAFETY',
        categoryGuid: 3,
        displayName: 'Safety',
        documentCategoryTypeInfo: [{ categoryType: 'COMPANY' }],
      },
    ]),
  );
  app.get('/common/documents/availability/900', (c) => c.json({}));
  app.get('/common/documents/contents/900', (c) =>
    c.body(pdf('Flour dust burns.'), 200, { 'content-type': 'application/pdf' }),
  );
  return app;
}
