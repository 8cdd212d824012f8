AdBag { art: "Items/Bag_MergeLevel" }
