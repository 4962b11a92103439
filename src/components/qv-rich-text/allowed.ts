/** The formatting that the operator's editors use. */
export const TAGS =
  'a abbr b blockquote br caption center code col colgroup dd del div dl dt em figcaption figure font h1 h2 h3 h4 h5 h6 hr i img ins li mark ol p pre s section small source span strong sub sup table tbody td tfoot th thead tr u ul video'.split(
    ' ',
  )

/** The attributes that only decide how a text looks. */
export const LOOKS =
  'align autoplay bgcolor border cellpadding cellspacing color colspan controls height loop muted playsinline rowspan size style title valign width'.split(
    ' ',
  )
