namespace Stonewake.Game.Flow;

public sealed partial class ManagerGameFlow
{
    /// <summary>One request for another state, with what its target wants to know.</summary>
    public sealed class TTransition
    {
        public eGameState mTo;
        public string mParam1 = "", mParam2 = "", mParam3 = "", mParam4 = "", mParam5 = "", mParam6 = "";
        public Action? mCallbackWhenDone, mCallbackWhenCancel;

        /// <summary>One of the modes of the fade blocker.</summary>
        public int mNeedsVisualTransition;
    }
}
