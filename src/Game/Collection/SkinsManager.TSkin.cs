using Stonewake.Rules.Collection;

namespace Stonewake.Game.Collection;

public sealed partial class SkinsManager
{
    /// <summary>Another look for creatures of some skus. It may be on sale for a while only.</summary>
    public sealed class TSkin(Skin row)
    {
        private readonly DateTime? start = row.Begins, end = row.Ends;
        private bool? mLastPurchasable;

        public string Sku { get; } = row.Sku;
        public IReadOnlyList<string> CreatureSkus { get; } = row.CreatureSku;

        /// <summary>Path of the model.</summary>
        public string Prefab { get; } = row.Prefab;
        public string TID { get; } = row.Tid;
        public string Price { get; } = row.Price;

        public bool HasStartTime => start is not null;
        public bool HasEndTime => end is not null;

        /// <summary>In seconds; -1 without a date.</summary>
        public double StartTimeLeft => Left(start);
        public double EndDateLeft => Left(end);

        public bool Purchasable => row.IsOnSale(TimeUtils.NowServer);

        /// <summary>The first day of a sale is worth a note.</summary>
        internal void update()
        {
            var onSale = Purchasable;
            if (mLastPurchasable == false && onSale) TrackingStatesManager.Instance.TrackSkinAction(TrackingStatesManager.eSkinAction.unlock, Sku);
            mLastPurchasable = onSale;
        }

        private static double Left(DateTime? date) => date is { } time ? (time - TimeUtils.NowServer).TotalSeconds : -1;
    }
}
