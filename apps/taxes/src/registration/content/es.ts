import type { InstructionStep } from '../../shared/instructions';
import type { RegistrationContent } from './content';

const numbered = (text: string, more?: Partial<InstructionStep>): InstructionStep => ({
  text,
  unordered: false,
  ...more,
});

const company = {
  header: 'Sobre su empresa',
  infoList: [
    'Su nombre legal, su dirección y su EIN',
    'Su forma legal, por ejemplo una corporación',
    'Los nombres y números de Seguro Social de los dueños',
  ],
};
const people = (state: string) => ({
  header: 'Sobre su personal allí',
  infoList: [
    `El día en que paga por primera vez a alguien en ${state}`,
    'Cuántas personas emplea allí y cuánto ganarán en un trimestre',
  ],
});
const enterIt = numbered('Vuelva aquí y escriba el número.');

const newYork = {
  infoLists: [company, people('Nueva York')],
  steps: [
    numbered('Abra {{ LINK }} e inicie sesión o cree una cuenta.', {
      links: [{ text: 'New York Business Express', address: 'https://www.businessexpress.ny.gov' }],
    }),
    numbered(
      'Busque {{ BOLD }} y llene el formulario NYS-100. Con él se registra en las dos agencias del estado.',
      {
        boldTextList: ['Employer Registration'],
      },
    ),
    numbered('Espere las cartas de las agencias.'),
    enterIt,
  ],
};

export const es: RegistrationContent = {
  agencies: {
    'OH-TAX': {
      registration: {
        infoLists: [company, people('Ohio')],
        steps: [
          numbered('Abra {{ LINK }} e inicie sesión o cree una cuenta.', {
            links: [{ text: 'Ohio Business Gateway', address: 'https://gateway.ohio.gov' }],
          }),
          numbered('Regístrese en {{ BOLD }}.', { boldTextList: ['Employer Withholding'] }),
          enterIt,
        ],
      },
      lookUp: [
        {
          header: 'Revise lo que la agencia le ha enviado',
          steps: [
            numbered('Sus cartas y avisos muestran el número encima del nombre de su empresa.'),
          ],
        },
        {
          header: 'O búsquelo en línea',
          steps: [
            numbered('Inicie sesión en {{ LINK }}.', {
              links: [{ text: 'Ohio Business Gateway', address: 'https://gateway.ohio.gov' }],
            }),
            numbered('Abra {{ BOLD }} para ver sus cuentas.', {
              boldTextList: ['Employer Withholding'],
            }),
          ],
        },
      ],
    },
    'OH-UI': {
      registration: {
        infoLists: [company, people('Ohio')],
        steps: [
          numbered('Abra {{ LINK }} y elija registrarse como empleador.', {
            links: [{ text: 'The SOURCE', address: 'https://thesource.jfs.ohio.gov' }],
          }),
          numbered('Conteste las preguntas sobre su empresa y su personal.'),
          enterIt,
        ],
      },
    },
    'NY-TAX': { registration: newYork },
    'NY-UI': {
      registration: newYork,
      lookUp: [
        {
          header: 'Primero busque su número de retenciones',
          steps: [
            numbered('Está en su declaración de sueldos y retenciones, el formulario NYS-45.'),
          ],
        },
        {
          header: 'Después pida su número de registro de empleador',
          steps: [
            numbered('Abra la {{ LINK }}.', {
              links: [
                {
                  text: 'página para empleadores del Departamento de Trabajo',
                  address: 'https://dol.ny.gov',
                },
              ],
            }),
            numbered('Pida allí el otro. Lo encuentran con el primero.'),
          ],
        },
      ],
      isLookedUpTwice: true,
    },
  },
  register: ({ agencyName, numberName, stateName, isGivenAtOnce }) => ({
    infoLists: [company, people(stateName)],
    steps: [
      numbered(`Abra el sitio web de ${agencyName} y busque el registro de empleadores.`),
      numbered(`Solicite su ${numberName}.`),
      ...(isGivenAtOnce ? [] : [numbered('Espere a que la agencia se lo envíe.')]),
      enterIt,
    ],
  }),
  lookUp: ({ agencyName, numberName }) => [
    {
      header: `Dónde está su ${numberName}`,
      steps: [
        { text: `En las cartas y los avisos de ${agencyName}`, unordered: true },
        { text: 'En una declaración de impuestos que haya presentado allí', unordered: true },
        { text: 'En su cuenta del sitio web de la agencia', unordered: true },
      ],
    },
  ],
  middesk: (address) => [
    numbered('Abra {{ LINK }} y cree una cuenta.', { links: [{ text: 'Middesk', address }] }),
    numbered('Diga dónde emplea a personas y conteste las preguntas sobre su empresa.'),
    numbered('Middesk lo registra y le envía el número.'),
  ],
};
