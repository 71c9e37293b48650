/*
 * Searches the questions and answers of the help page in the wording of the customer's edition and
 * language.
 */
import { editionOf } from '#editions/editions';
import type { Area } from '../area';
import { servicePages } from '../content/pages/service';
import { Wording } from '../content/wording';

/** The questions of the help page as a searchable list. */
export const frequentQuestions: Area = {
  'faq/get': {
    token: 'default',
    handle({ data, oemCode, language }) {
      const wording = new Wording(editionOf(oemCode), language);
      const wanted = data.text('searchKey', '').trim().toLowerCase();
      const entries = servicePages.help.blocks.flatMap((block) =>
        block.kind === 'questions'
          ? block.list.map(([question, answer]) => ({ question: wording.text(question), answer: wording.text(answer) }))
          : [],
      );
      // Matches in the question or the answer, whatever the case: " Foto" finds "Fotos". An empty
      // search is part of every text and so returns the whole list.
      return { data: entries.filter(({ question, answer }) => `${question} ${answer}`.toLowerCase().includes(wanted)) };
    },
  },
};
