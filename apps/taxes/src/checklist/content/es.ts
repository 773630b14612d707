import { checklistItems } from '../../shared/codes';
import type { en } from './en';

export const es: typeof en = {
  [checklistItems.taxIds]: {
    header: 'Confirme sus números fiscales',
    description: 'Cada estado conoce a su empresa por un número propio.',
    banner: {
      caption: 'Por qué es importante',
      description:
        'Una declaración con un número equivocado cuenta como no presentada, y el estado puede cobrar una multa.',
    },
    instructions: [
      {
        headerText: 'Compare los números',
        steps: [
          {
            text: 'Abra {{ LINK }}.',
            links: [{ text: 'sus impuestos estatales y locales', tab: 'taxes' }],
            unordered: false,
          },
          {
            text: 'Compare cada número con lo que el estado le ha enviado. Lo encuentra en:',
            unordered: false,
            steps: [
              {
                text: 'la carta con la que el estado registró a su empresa',
                unordered: true,
                disableSpacing: true,
              },
              { text: 'su último aviso sobre la tasa', unordered: true, disableSpacing: true },
            ],
          },
          {
            text: 'Escriba lo que esté marcado como {{ BOLD }}.',
            boldTextList: ['Falta un número fiscal'],
            unordered: false,
          },
          {
            text: 'Vuelva aquí y elija {{ BOLD }}.',
            boldTextList: ['Completado'],
            unordered: false,
          },
        ],
        notification: {
          caption: '¿Todavía no tiene uno?',
          description:
            'Regístrese primero en el estado. Puede tardar algunas semanas: no espere a la fecha límite.',
        },
      },
      {
        headerText: 'Su empresa ha cambiado de nombre o de forma',
        isCollapsible: true,
        steps: [
          {
            text: 'Puede necesitar números nuevos, también un {{ TOOLTIP }} nuevo. Pregunte al estado antes de confirmar los antiguos.',
            tooltips: [
              {
                text: 'EIN',
                tip: 'Número de identificación del empleador: nueve dígitos por los que el IRS conoce a su empresa.',
              },
            ],
          },
        ],
      },
    ],
  },
  [checklistItems.workers]: {
    header: 'Revise los nombres y las direcciones de su personal',
    description: 'Van en las declaraciones del trimestre tal como están en su directorio.',
    banner: {
      caption: 'Por qué es importante',
      description:
        'Los salarios que no se pueden asignar a una persona vuelven a usted, a veces años después.',
    },
    instructions: [
      {
        headerText: 'Repase su directorio',
        steps: [
          {
            text: 'Abra {{ LINK }}.',
            links: [{ text: 'el directorio', app: 'COMPANY_DIR_ADM' }],
            unordered: false,
          },
          {
            text: 'Revise a quienes se hayan incorporado, casado o mudado desde el último trimestre:',
            unordered: false,
          },
          {
            text: 'El nombre es el de la {{ BOLD }}.',
            boldTextList: ['tarjeta de seguro social'],
            unordered: true,
            disableSpacing: true,
          },
          {
            text: 'La dirección es donde vive la persona, no un apartado postal.',
            unordered: true,
            disableSpacing: true,
          },
          { text: 'Quien se ha ido tiene un último día.', unordered: true },
        ],
      },
    ],
  },
  [checklistItems.sickPay]: {
    header: 'Informe los pagos por enfermedad de terceros',
    description: 'Lo que un seguro ha pagado a su personal cuenta como salario.',
    banner: {
      caption: 'Por qué es importante',
      description: 'Su empresa debe su parte de los impuestos, aunque otro haya hecho el pago.',
    },
    instructions: [
      {
        headerText: '¿Recibió alguien pagos por enfermedad de un seguro?',
        steps: [
          {
            text: 'Busque los estados de cuenta de {{ TOOLTIP }} que haya recibido este trimestre.',
            tooltips: [
              {
                text: 'pagos por enfermedad de terceros',
                tip: 'Los paga un seguro u otro agente en lugar de su empresa mientras alguien está enfermo.',
              },
            ],
          },
          { text: 'Si no hay ninguno, elija {{ BOLD }}.', boldTextList: ['No corresponde'] },
        ],
        notification: {
          caption: '¿Para cuándo?',
          description:
            'Lo que llega después de la fecha límite va en una declaración corregida, que tiene un costo.',
        },
      },
      {
        headerText: 'Lo que necesitamos de cada pago',
        isCollapsible: true,
        openByDefault: true,
        steps: [
          { text: 'Quién lo recibió', unordered: true, disableSpacing: true },
          { text: 'El importe y lo que se retuvo', unordered: true, disableSpacing: true },
          { text: 'Quién lo pagó', unordered: true },
          { text: 'Envíenos los estados de cuenta a más tardar el {{ OTL_DEADLINE_DATE }}.' },
        ],
      },
    ],
  },
  [checklistItems.bonuses]: {
    header: 'Informe otros pagos',
    description:
      'Lo que su personal recibió fuera de la nómina también va en las declaraciones del trimestre.',
    banner: {
      caption: 'Por qué es importante',
      description: 'Sin ello, las declaraciones y los formularios W-2 de su personal no coinciden.',
    },
    instructions: [
      {
        headerText: 'Piense en todo lo que no pasó por la nómina',
        steps: [
          {
            text: 'Bonos y cheques que usted mismo ha escrito',
            unordered: true,
            disableSpacing: true,
          },
          {
            text: 'Regalos, como {{ TOOLTIP }}',
            tooltips: [
              { text: 'tarjetas de regalo', tip: 'Cuentan como salario, valgan lo que valgan.' },
            ],
            unordered: true,
            disableSpacing: true,
          },
          { text: 'El uso privado de un auto de la empresa', unordered: true },
        ],
      },
      {
        headerText: 'Infórmelo',
        steps: [
          {
            text: 'Abra {{ LINK }}.',
            links: [{ text: 'la nómina', app: 'PAYROLL_HTML' }],
            unordered: false,
          },
          {
            text: 'Por cada pago, abra el cheque del empleado y elija {{ BOLD }} y luego {{ BOLD }}.',
            boldTextList: ['Agregar un cheque', 'Cheque manual'],
            unordered: false,
          },
          {
            text: 'Use una nómina cuya fecha de pago esté en este trimestre. Si ya no queda ninguna, comuníquese con nosotros.',
            unordered: false,
          },
          { text: 'Envíelo a más tardar el {{ OTL_DEADLINE_DATE }}.', unordered: false },
        ],
      },
    ],
  },
};
