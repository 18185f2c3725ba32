namespace Stonewake.Game.Flow;

public sealed partial class ManagerGameFlow
{
    /// <summary>One request for another state, with what its target wants to know.</summary>
    public sealed class TTransition(eGameState to, params ReadOnlySpan<string> parameters)
    {
        public eGameState mTo = to;
        public string mParam1 = At(parameters, 0), mParam2 = At(parameters, 1), mParam3 = At(parameters, 2),
            mParam4 = At(parameters, 3), mParam5 = At(parameters, 4), mParam6 = At(parameters, 5);
        public Action? mCallbackWhenDone, mCallbackWhenCancel;

        /// <summary>One of the modes of the fade blocker.</summary>
        public int mNeedsVisualTransition;

        /// <summary>Instead of the way that leads from the present state to the wanted one.</summary>
        internal Func<Outcome>? Way;

        public string[] Parameters => [mParam1, mParam2, mParam3, mParam4, mParam5, mParam6];

        private static string At(ReadOnlySpan<string> parameters, int index) => index < parameters.Length ? parameters[index] : "";
    }
}
