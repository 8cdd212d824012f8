AdBag { art: "Items/Bag_Coins" }
