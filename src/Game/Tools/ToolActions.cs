using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;

namespace Stonewake.Game.Tools;

/// <summary>Changes that only a developer's server allows.</summary>
public static class ToolActions
{
    extension(ManagerGameFlow flow)
    {
        /// <param name="prize">Any prize formula.</param>
        public void addActionCheatCurrency(string prize, Action<JsonObject?> whenDone) =>
            flow.Cheat("give", E_CHEAT_CURRENCY, new() { ["prize"] = prize }, whenDone);

        public void addActionCheatAddCreature(string sku, Action whenDone) =>
            flow.Cheat("creature", E_CHEAT_ADD_CREATURES, new() { ["sku"] = sku }, _ => whenDone());

        /// <summary>Everything before the level is won.</summary>
        public void addActionCheatDungeons(string levelSku, Action whenDone) =>
            flow.Cheat("levels", E_CHEAT_DUNGEONS, new() { ["level"] = levelSku }, _ => whenDone());

        public void addActionCheatToeGoToLevel(int level, Action<JsonObject?> whenDone) => flow.Cheat("stair",
            E_CHEAT_TOE_GO_TO_LEVEL, new() { ["level"] = level }, reply =>
        {
            TowerOfEternityManager.Instance.askForLevels();
            whenDone(reply);
        });

        /// <summary>Everybody meets the new day at a login.</summary>
        public void addActionCheatTime(TimeSpan time) =>
            flow.__postAction(new CheatAction("time", E_TIME_SYNC, new() { ["seconds"] = (int)time.TotalSeconds }, static _ => LogInAgain()));

        public void addActionCheatReset() => flow.__postAction(new CheatAction("reset", E_CHEAT_RESET, [], static _ => LogInAgain()));

        /// <summary>How many seconds the whole state of a player takes, over the network and from the server's file. Below 0 if nobody has this id.</summary>
        public void addActionTestUniverseNetHD(string userId, Action<double, double> callbackWhenDone)
        {
            var asked = World.Current.Clock.RealTime;
            flow.__postAction(new CheatAction("universe", E_CHEAT_TEST_UNIVERSE, new() { ["uid"] = userId }, reply =>
                callbackWhenDone(reply.Has("disk") ? World.Current.Clock.RealTime - asked : -1, reply.Has("disk") ? reply.Number("disk") : -1)));
        }

        /// <summary>The server has changed the player, and the game learns of it.</summary>
        private void Cheat(string name, IManagerGameFlowAction.eActionType type, JsonObject data, Action<JsonObject?> whenDone) =>
            flow.__postAction(new CheatAction(name, type, data, reply => flow.addActionUniverse(() => whenDone(reply))));
    }

    public static void LogInAgain()
    {
        PersistenceManager.Instance.ShowOOS = false;
        GameSessionManager.SharedInstance.LogOutFromServer(false, false);
    }
}

public sealed class CheatAction(string name, IManagerGameFlowAction.eActionType type, JsonObject data, Action<JsonObject?> whenDone)
    : ManagerGameFlowActionGameAction("cheat/" + name, type, "cheat")
{
    public override bool SendNow => true;
    public override bool Block => true;

    protected override void __process(JsonObject? response) => whenDone(response);
    protected override JsonObject getData() => data;
}
