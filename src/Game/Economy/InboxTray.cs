namespace Stonewake.Game.Economy;

/// <summary>The letters of one category, in the order of their arrival.</summary>
public sealed class InboxTray
{
    /// <summary>A reward that the server keeps until it is collected.</summary>
    public sealed class Letter
    {
        /// <summary>Where a reward comes from. The names are the texts of the server.</summary>
        public enum eSource { dmi, ach, evs, dlo, mre, shp, dshp, norv, gtc, mshp, sct, qst, wst, rds, unknown, inb, btl, afk, bpass, landExpeditions }
    }
}
