import UI.Shop

OfferBadge { isCaptionOnTop: true }  // clear of the path
