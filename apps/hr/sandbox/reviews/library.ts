import { defaultScoringMethodId } from '../../src/data/review-codes';
import type { QuestionTopic, ScoringMethod } from '../../src/data/review-records';

type Language = 'en' | 'es';
type Text = readonly [en: string, es: string];
const inLanguage = ([en, es]: Text, language: Language) => (language === 'es' ? es : en);

const methods: readonly [Text, readonly Text[]][] = [
  [
    ['Level of performance', 'Nivel de desempeño'],
    [
      ['Far below expectations', 'Muy por debajo de lo esperado'],
      ['Below expectations', 'Por debajo de lo esperado'],
      ['Meets expectations', 'Según lo esperado'],
      ['Above expectations', 'Por encima de lo esperado'],
      ['Far above expectations', 'Muy por encima de lo esperado'],
    ],
  ],
  [
    ['How often', 'Con qué frecuencia'],
    [
      ['Never', 'Nunca'],
      ['Sometimes', 'A veces'],
      ['Often', 'A menudo'],
      ['Always', 'Siempre'],
    ],
  ],
  [
    ['Agreement', 'Grado de acuerdo'],
    [
      ['Disagree', 'En desacuerdo'],
      ['Agree', 'De acuerdo'],
      ['Fully agree', 'Totalmente de acuerdo'],
    ],
  ],
];

/** The default scoring methods, which every company can use. */
export const scoringMethods = (language: Language): ScoringMethod[] =>
  methods.map(([title, values], index) => ({
    id: defaultScoringMethodId + index,
    title: inLanguage(title, language),
    scoringValues: values.map((value, place) => ({
      id: (index + 1) * 100 + place,
      value: place + 1,
      title: inLanguage(value, language),
      ordinality: place + 1,
    })),
  }));

const topics: readonly [Text, readonly Text[]][] = [
  [
    ['Quality of work', 'Calidad del trabajo'],
    [
      [
        'Works carefully and catches mistakes early.',
        'Trabaja con cuidado y encuentra los errores a tiempo.',
      ],
      [
        'Follows recipes, rules and safety procedures.',
        'Respeta las recetas, las normas y la seguridad.',
      ],
      ['Learns from mistakes.', 'Aprende de lo que salió mal.'],
    ],
  ],
  [
    ['Reliability', 'Fiabilidad'],
    [
      ['Arrives on time and finishes what they promised.', 'Llega puntual y termina lo prometido.'],
      [
        'Speaks up early when something won’t work out.',
        'Avisa a tiempo cuando algo no va a salir.',
      ],
    ],
  ],
  [
    ['Teamwork', 'Trabajo en equipo'],
    [
      ['Helps others without being asked.', 'Ayuda a los demás sin que se lo pidan.'],
      ['Listens, and speaks openly and respectfully.', 'Escucha y habla con franqueza y respeto.'],
      ['Resolves disagreements well.', 'Resuelve bien los desacuerdos.'],
    ],
  ],
  [
    ['Customers', 'Clientes'],
    [
      ['Is friendly, even when it’s busy.', 'Es amable, también cuando hay mucho trabajo.'],
      [
        'Finds a solution when someone complains.',
        'Encuentra una solución cuando alguien se queja.',
      ],
    ],
  ],
];

export const questionLibrary = (language: Language): QuestionTopic[] =>
  topics.map(([title, questions], index) => ({
    topicId: index + 1,
    title: inLanguage(title, language),
    questions: questions.map((text, place) => ({
      questionId: (index + 1) * 10 + place,
      topicId: index + 1,
      text: inLanguage(text, language),
    })),
  }));
