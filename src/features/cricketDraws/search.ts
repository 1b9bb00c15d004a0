/** The row of the search in the tables `CricketBannerGuarantBaodi` and `CricketBannerGoupName`. */
export const search = 5;
