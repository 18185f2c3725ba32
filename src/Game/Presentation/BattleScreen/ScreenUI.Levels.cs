using Stonewake.Engine.Ui;
using static Stonewake.Game.Battle.Modes.BattleMode.eHeader;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>Where the battle takes place and which wave it is in; against other players, who they are.</summary>
public sealed partial class ScreenUI
{
    [Part("LevelInfo")] private LevelPanel mLevelInfo = null!;
    [Part("PVPPlayers")] private SceneObject mGOPVP = null!;
    [Part("Username")] private TextView mGOUsername = null!;
    [Part("Enemyname")] private TextView mGOEnemyName = null!;
    [Part("PVPDefense")] private SceneObject mGOSelfDefense = null!;

    public void setLevelInfoVisible(bool visible)
    {
        if (GameScene.Mode.CanHideHeader) ShowLevelInfo(visible);
    }

    public void setFlag(int wave, int waves)
    {
        ShowLevelInfo(true);
        OfferAR();
        if (GameScene.Mode.Header == E_OPPONENT)
        {
            UIUtils.setText(mGOUsername, AvatarManager.Instance.Name);
            UIUtils.setText(mGOEnemyName, PVPManager.Instance.EnemyInfo?.Avatar.Name ?? "");
        }
        else mLevelInfo.setUp(GameScene, wave, waves);
    }

    private void ShowLevelInfo(bool visible)
    {
        UIUtils.setGOVisible(mLevelInfo.Owner, visible && GameScene.Mode.Header == E_LEVEL);
        UIUtils.setGOVisible(mGOPVP, visible && GameScene.Mode.Header == E_OPPONENT);
        UIUtils.setGOVisible(mGOSelfDefense, visible && GameScene.Mode.Header == E_OWN_DEFENCE);
    }
}

/// <summary>The ribbon with wave, place and difficulty.</summary>
public sealed class LevelPanel : Component
{
    [Part("Flag")] private ImageView flag = null!;
    [Part("LevelName")] private TextView levelName = null!;
    [Part("LevelNumber")] private TextView levelNumber = null!;
    [Part("LevelDifficulty")] private TextView levelDifficulty = null!;
    [Part("WaveAmount")] private TextView waveAmount = null!;

    public void setUp(Scene battle, int wave, int waves)
    {
        var texts = TranslationsManager.Instance;
        UIUtils.setText(waveAmount, texts.get("TID_BATTLE_WAVE_AMOUNT", [Text(wave), Text(waves)]));
        UIUtils.uiTrigger("show", Owner);
        if (battle.Mode.Content is not { } content || content.getLevel(battle.LevelSku) is not { } level) return;
        var difficulty = DifficultyFlag.Of(content, battle.DifficultyLevelSku).TID;
        UIUtils.setText(levelName, texts.get(content.getRegion(level.Region)?.Name ?? "UNKNOWN"));
        // A raid has one level only.
        UIUtils.setText(levelNumber, content is RaidsManager ? "" : Text(battle.Mode.LevelNumber));
        UIUtils.setText(levelDifficulty, difficulty.Length == 0 ? "" : "·  " + texts.get(difficulty));
        flag.Sprite = World.Current.Assets.Load<Sprite>("UI/Art/Frames/Ribbon@"
            + difficulty switch { "TID_EASY" => "sky", "TID_HARD" => "epic", _ => "ember" });
    }
}
