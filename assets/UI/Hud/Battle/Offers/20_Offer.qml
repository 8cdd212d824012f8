import UI.Shop

OfferBadge {}
