AdBag { art: "Items/Bag_UpgradeCurrency" }
