import { computed, Injectable, linkedSignal, signal } from '@angular/core';
import { askForProject, type ProjectAnswers } from '#web/canvas/project/ask-for-project';
import type { OrderedOption } from '#web/api/ordered-options';
import { openProject, type OpenProject } from '#web/canvas/project/open-project';
import { takeProjectOver } from '#web/canvas/project/save-project';
import { photoUses, printCount } from '#web/document/changes';
import type { ProductInfo, ProjectContext } from '#web/document/context';
import { printResolutions } from '#web/document/placement/print-size';
import { changedOption } from '#web/document/product-rules';
import { albumName, joinAlbums, partAlbums, withPaper } from '#web/document/prints/formats';
import { lackOfPrints, packageState, printsOf } from '#web/document/prints/prints';
import type { Project } from '#web/document/project';
import type { Arrival, NamedAlbum, PhotoTarget } from '#web/editors/shared/project-session';
import { InstantSession } from '../instant-session';
import { mayPlaceNewPhotos } from '../start/new-photos';
import { begin } from './first-prints';
import { addPhotos } from './print-tools';
import { hasAllPhotos } from './print-questions';

/** A format in which prints are ordered, with all that is known of its product. */
export interface PrintFormat {
  readonly projectId: string;
  readonly productCode: string;
  readonly paper?: string;
  readonly product: ProductInfo;
}

export interface OfferedFormat {
  readonly productCode: string;
  readonly name: string;
}

/** Prints in several formats: one project, of which one format is shown at a time. */
@Injectable()
export class PrintsSession extends InstantSession {
  override readonly editorName = 'VIREO-LITE';

  /** The formats that the shop still sells, by their product. */
  readonly products = signal<ReadonlyMap<string, ProductInfo>>(new Map());
  readonly formats = computed((): readonly PrintFormat[] =>
    (this.editor.project().packageIds ?? []).flatMap((format) => {
      const product = this.products().get(format.productCode);
      return product ? { ...format, product } : [];
    }),
  );
  /** Follows the open page, so that a step back shows what it changed. */
  private readonly chosen = linkedSignal<string | undefined, string>({
    source: () => this.editor.page()?.productCode,
    computation: (code, previous) => code ?? previous?.value ?? '',
  });
  readonly format = computed(
    () => this.formats().find(({ productCode }) => productCode === this.chosen()) ?? this.formats()[0],
  );
  readonly prints = computed(() => {
    const format = this.format();
    return format ? printsOf(this.editor.project(), format) : [];
  });
  readonly count = computed(() => printCount({ pages: this.prints() }));
  /** How the shown format stands to the numbers in which it is sold. */
  readonly package = computed(() => {
    const format = this.format();
    return format && packageState(this.count(), format.product);
  });
  override readonly resolutions = computed(() => printResolutions(this.format()?.product ?? this.product()));
  /** Prints are rated one by one, beside their photos. */
  override readonly issues = computed(() => []);
  override readonly shownUses = computed(() => photoUses({ pages: this.prints() }));
  override readonly photoTarget: PhotoTarget = {
    name: computed(() => this.format()?.product.shortName ?? ''),
    tooltip: 'se.prints.add_selected_tooltip',
    usedText: 'se.prints.in_this_size',
    add: (photos) => void addPhotos(this, photos),
  };

  /** All formats in which the shop offers prints. */
  readonly offered = signal<readonly OfferedFormat[]>([]);

  async loadOffered(): Promise<void> {
    const reply = await this.shop.getAlternateProducts({ productCode: '', preview: 'PRINT' });
    if (reply.success)
      this.offered.set(reply.data.map((each) => ({ productCode: each.oemProductCode, name: each.online_title })));
  }

  /** Photos that come during this are printed without a question, and so is all that is ticked in the library. */
  async printing(take: () => Promise<void>): Promise<void> {
    this.printsAll = true;
    await take().finally(() => (this.printsAll = false));
  }
  private printsAll = false;
  /** Photos that were there before, or about which the customer has decided. */
  private readonly settled = new Set<string>();

  override async photosCame({ ticked = [] }: Arrival): Promise<void> {
    const { editor, photos, settled } = this;
    const wanted = new Set(this.printsAll ? ticked.map(({ Image }) => Image) : []);
    const came = editor
      .project()
      .photos.flatMap((image) => (settled.has(image) && !wanted.has(image) ? [] : (photos.photo(image) ?? [])));
    for (const { Image } of came) settled.add(Image);
    if (!came.length) return;
    const isFirst = this.saves.isNew && !editor.project().pages.length;
    const mayPrint = this.printsAll || (isFirst ? await begin(this, came.length) : await mayPlaceNewPhotos(this));
    if (mayPrint) await addPhotos(this, came);
  }

  show(productCode: string): void {
    const [first] = this.editor.project().pages.filter((page) => page.productCode === productCode);
    this.editor.pageId.set(first?.id ?? '');
    this.chosen.set(productCode);
  }

  know(...products: readonly ProductInfo[]): void {
    this.products.update((known) => new Map([...known, ...products.map((each) => [each.productCode, each] as const)]));
  }

  contextOf({ projectId, productCode }: Pick<PrintFormat, 'projectId' | 'productCode'>): ProjectContext | undefined {
    const product = this.products().get(productCode);
    return product && { ...this.context(), product, albumCode: projectId };
  }

  override albums(): readonly NamedAlbum[] {
    return partAlbums(this.editor.project(), (format) => this.contextOf(format)).map((album, index) => ({
      ...album,
      name: albumName(this.projectName(), album.context, !index),
    }));
  }

  /** All formats together: the shop would copy one album, and that one would know nothing of the others. */
  override becomeCopy(): void {
    const { editor } = this;
    const { stored } = this.saves;
    const codes = new Map<string, string>();
    const codeFor = (projectId: string): string => {
      const code = codes.get(projectId) ?? crypto.randomUUID();
      codes.set(projectId, code);
      return code;
    };
    // Steps back lead to formats that the project doesn't have now.
    editor.amend((project) => ({
      ...project,
      packageIds: project.packageIds?.map((format) => ({ ...format, projectId: codeFor(format.projectId) })),
    }));
    const albumCode = editor.project().packageIds?.[0]?.projectId ?? '';
    stored.clear();
    stored.set(albumCode, { xml: '' });
    editor.surround({ ...this.context(), albumCode });
  }

  override asOrdered(project: Project, options: ReadonlyMap<string, OrderedOption>): Project {
    return (project.packageIds ?? []).reduce((next, { projectId, productCode, paper }) => {
      const papers = this.products().get(productCode)?.papers ?? [];
      const chosen = changedOption(papers, paper, options.get(projectId)?.paperCode);
      return chosen ? withPaper(next, productCode, chosen) : next;
    }, project);
  }

  override async mayOrder(): Promise<boolean> {
    if (!(await hasAllPhotos(this))) return false;
    const lack = lackOfPrints(this.albums());
    if (lack) this.show(lack.productCode);
    return super.mayOrder();
  }

  /** Joins the albums of all formats. One that can't be read whole keeps the project closed: a save would lose it. */
  override async whole(asked: OpenProject, answers: ProjectAnswers): Promise<OpenProject | undefined> {
    const opened = await this.inItsFormat(asked);
    if (!opened) return undefined;
    const { albumCode } = opened.context;
    const inDocument = opened.project.packageIds ?? [];
    const related = (
      answers.record?.relatedAlbumID ??
      inDocument.map(({ projectId, productCode }) => ({ AlbumId: projectId, productCode, isDeleted: 'No' }))
    ).filter(({ AlbumId, isDeleted }) => isDeleted === 'No' && AlbumId !== albumCode);
    const others = await Promise.all(related.map((each) => this.openFormat(each)));
    if (others.includes('unanswered')) {
      this.toasts.error('se.prints.not_loaded');
      return undefined;
    }
    const albums = [opened, ...others.filter((album) => typeof album === 'object')];
    // The same screen may have shown another project before.
    this.settled.clear();
    if (!opened.isNew) for (const image of albums.flatMap(({ project }) => project.photos)) this.settled.add(image);
    this.know(...albums.map(({ context }) => context.product));
    // Whichever format was asked for, the first one stands for all of them.
    const there = new Set([albumCode, ...related.map(({ AlbumId }) => AlbumId)]);
    const isThere = ({ projectId }: { readonly projectId: string }) => there.has(projectId);
    const code = inDocument.find(isThere)?.projectId;
    const first = albums.find(({ context }) => context.albumCode === code) ?? opened;
    this.uploads.follow(first.context.albumCode, this.photos);
    const project = joinAlbums(withoutBlank(first), albums.filter((album) => album !== first).map(withoutBlank));
    return {
      ...first,
      project: { ...project, packageIds: project.packageIds?.filter(isThere) },
      missingPhotos: albums.flatMap(({ missingPhotos }) => missingPhotos),
    };
  }

  /** The customer may have chosen another format for the album since its address was made. */
  private async inItsFormat(asked: OpenProject): Promise<OpenProject | undefined> {
    const { albumCode: AlbumId, product } = asked.context;
    const productCode = asked.project.packageIds?.find(({ projectId }) => projectId === AlbumId)?.productCode;
    if (!productCode || productCode === product.productCode) return asked;
    const album = await this.openFormat({ AlbumId, productCode });
    return typeof album === 'object' ? album : undefined;
  }

  /** The album of another format. One that is no longer sold stays with the shop as it is. */
  private async openFormat({ AlbumId: albumCode, productCode }: { AlbumId: string; productCode: string }) {
    const answers = await askForProject(this.shop, { albumCode, productCode });
    if (answers === 'no-product') {
      const record = await this.shop.getMyProjectDetail({ albumCode, onlyAlbumMaster: 'Yes' });
      const name = record.success && record.data?.ProductName.split('_').at(-1);
      this.toasts.error('se.prints.size_gone', { value1: name || productCode });
      return 'gone';
    }
    const album = typeof answers === 'object' && openProject(answers, { photos: this.photos, newText: '' });
    if (!album) return 'unanswered';
    void takeProjectOver(this.shop, albumCode);
    this.saves.stored.set(albumCode, { xml: answers.xml });
    return album;
  }
}

/** A new project begins with the blank pages of its product; a print needs a photo. */
function withoutBlank({ project, context, isNew }: OpenProject): { project: Project; context: ProjectContext } {
  return { project: isNew ? { ...project, pages: [] } : project, context };
}
