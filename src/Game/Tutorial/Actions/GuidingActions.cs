using System.Globalization;
using static Stonewake.Game.Battle.Modes.DungeonContent.TLevel;

namespace Stonewake.Game.Tutorial.Actions;

// What is said, where the player is led, and how a battle waits for him.

public sealed class TutorialActionShowDialog : TutorialAction
{
    public const string NAME = "showDialog";
    public override void Execute() => TutorialDialog.Show(new Conversation());
}

public sealed class TutorialActionHideDialog : TutorialAction
{
    public const string NAME = "hideDialog";

    public override void Execute()
    {
        if (TutorialDialog.Open.Exists(out var dialog)) dialog.Destroy();
    }
}

public sealed class TutorialActionDialogBlockInput(bool blocks) : TutorialAction
{
    public const string NAME = "dialogBlockInput";

    public override void Execute()
    {
        if (TutorialDialog.Open.Exists(out var dialog)) dialog.blockInput = blocks;
    }
}

/// <summary>Speaker, text and perhaps "right", with "," between them. It comes after what is being said.</summary>
public sealed class TutorialActionMessage : TutorialAction
{
    public const string NAME = "message";

    private readonly string[] parts;

    public TutorialActionMessage(string parameters)
    {
        parts = parameters.Split(',');
        if (parts.Length < 2) throw new FormatException($"\"{parameters}\" names no speaker and text.");
    }

    public override void Execute()
    {
        if (!TutorialFactory.IsMessageObjectCreated) TutorialDialog.Show(new Conversation());
        var dialog = TutorialDialog.Open!;
        dialog.getConversation().AddSentence(parts[0], parts[1],
            parts.ElementAtOrDefault(2)?.ToLowerInvariant() is "right" or "false" ? Sentence.ePosition.RIGHT : Sentence.ePosition.LEFT);
        dialog.forceUpdate();
    }
}

public sealed class TutorialActionThrowConversation(string group) : TutorialAction
{
    public const string NAME = "throwConversation";
    public override void Execute() => ConversationManager.Instance.Play(group);
}

public sealed class TutorialActionShowElementalDiagram(bool shown) : TutorialAction
{
    public const string NAME = "showElementalDiagram";

    private const float BelowSkip = 30, Edge = 30;

    public override void Execute()
    {
        var diagram = TutorialFactory.ElementDiagram;
        if (shown)
        {
            UIManager.Instance.addElementToLayer(diagram, UIManager.eUILayer.E_TUTORIAL_UI, keepTransform: false);
            // Where a team is chosen, the enemies stand on the right, with the arrows that it is about.
            if (!TutorialDialog.IsInBattle) MoveLeft((RectNode)diagram.Node);
        }
        else
        {
            UIManager.Instance.removeElementFromLayer(diagram);
            diagram.DestroyNow();
        }
    }

    private static void MoveLeft(RectNode diagram)
    {
        var left = new Vector2(0, diagram.Pivot.Y);
        (diagram.AnchorMin, diagram.AnchorMax, diagram.Pivot) = (left, left, left);
        diagram.AnchoredPosition = new Vector2(Edge, diagram.AnchoredPosition.Y - BelowSkip);
    }
}

/// <summary>The popup's name and perhaps its parameters, with "," between them.</summary>
public sealed class TutorialActionOpenPopup(string parameters) : TutorialAction
{
    public const string NAME = "openPopup";

    public override void Execute()
    {
        var parts = parameters.Split(',');
        PopupManager.Instance.enqueue(parts[0], parts[0], parts.ElementAtOrDefault(1) ?? "", UIManager.eUILayer.E_FRONT_UI);
    }
}

public sealed class TutorialActionSaveGroupInPersistence : TutorialAction
{
    public const string NAME = "saveGroupInPersistence";
    public override void Execute() => TutorialManager.Instance.SendCurrentGroupToPersistence();
}

/// <summary>What another lesson would say later was said just now.</summary>
public sealed class TutorialActionLeaveOut(string group) : TutorialAction
{
    public const string NAME = "leaveOut";
    public override void Execute() => TutorialManager.Instance.SetGroupComplete(group, sendToPersistence: true);
}

/// <summary>Until this lesson is over nobody finds what has this name.</summary>
public sealed class TutorialActionKeepBack(string name) : TutorialAction
{
    public const string NAME = "keepBack";
    public override void Execute() => TutorialManager.Instance.KeepBack(name);
}

public sealed class TutorialActionSetTutorialDungeonsEnabled(bool enabled) : TutorialAction
{
    public const string NAME = "tutorialDungeonsEnabled";
    public override void Execute() => TutorialManager.Instance.AreTutorialDungeonsEnabled = enabled;
}

/// <summary>Without a name all houses can be tapped again.</summary>
public sealed class TutorialActionCenterToCityBuilding(string building) : TutorialAction
{
    public const string NAME = "centerToCityBuilding";

    public override void Execute() => Tell((ScreenCityBuilding town) =>
    {
        if (building.Length == 0) town.resetBuildingsState();
        else town.centerToBuilding(CityBuildingManager.BuildingStrToEnum(building));
    });
}

/// <summary>Without a name all houses can be tapped again.</summary>
public sealed class TutorialActionSetCityBuildingOnlyBuildingEnabled(string building) : TutorialAction
{
    public const string NAME = "setCityBuildingOnlyBuildingEnabled";

    public override void Execute() => Tell((ScreenCityBuilding town) =>
    {
        if (building.Length == 0) town.resetBuildingsState();
        else town.setOnlyBuildingEnabled(CityBuildingManager.BuildingStrToEnum(building));
    });
}

public sealed class TutorialActionSetCityBuildingCanvas3DScrollEnabled(bool enabled) : TutorialAction
{
    public const string NAME = "setCityBuildingCanvas3DScrollEnabled";
    public override void Execute() => Tell((ScreenCityBuilding town) => town.ScrollEnabled = enabled);
}

/// <summary>The number of a difficulty and a level's sku, with "," between them.</summary>
public sealed class TutorialActionSelectLevelMapDetail : TutorialAction
{
    public const string NAME = "selectLevelMapDetail";

    private readonly eDifficultyLevel difficulty;
    private readonly string level;

    public TutorialActionSelectLevelMapDetail(string parameters)
    {
        var parts = parameters.Split(',');
        if (parts.Length < 2) throw new FormatException($"\"{parameters}\" names no difficulty and level.");
        (difficulty, level) = ((eDifficultyLevel)int.Parse(parts[0], CultureInfo.InvariantCulture), parts[1]);
    }

    public override void Execute()
    {
        if (Enum.IsDefined(difficulty) && LevelManager.Instance.getLevel(level)?.difficultyLevel(difficulty) is { Length: > 0 } sku)
            Tell((ScreenMapDetail map) => map.SelectLevel(sku));
    }
}

public sealed class TutorialActionActivateGlow(string name) : TutorialAction
{
    public const string NAME = "activateGlow";
    public override void Execute() => Tell((ScreenMap map) => map.activateGlow(name.Split(',')[0]));
}

public sealed class TutorialActionSelectGatchaItem(int index) : TutorialAction
{
    public const string NAME = "selectGachaItem";
    public override void Execute() => Tell((ScreenGatcha ring) => ring.selectItem(index));
}

/// <summary>The drawer turns to runes that the creature has room for.</summary>
public sealed class TutorialActionSetEngravableRuneTab : TutorialAction
{
    public const string NAME = "setEngravableRuneTab";
    public override void Execute() => Tell(static (ScreenCharacterRunes screen) => screen.changeToEngravableTab());
}

public sealed class TutorialActionSelectFirstEngravedCreature : TutorialAction
{
    public const string NAME = "selectFirstEngravedCreature";

    public override void Execute()
    {
        if (CreatureManager.Instance.Obtained.getCreatureWithRune() is { Length: > 0 } id)
            Tell((ScreenCharacterManagement screen) => screen.OnSimulatedTapElement(id));
    }
}

public sealed class TutorialActionForceAvatarsTurn : TutorialAction
{
    public const string NAME = "forceAvatarsTurn";
    public override void Execute() => Battle?.forceAllyAvatarTurn();
}

/// <summary>Only the enemy at this place can be touched, without a number the first one; with -1 everybody.</summary>
public sealed class TutorialActionForceEnemyCreatureSelection(string position) : TutorialAction
{
    public const string NAME = "forceEnemyCreatureSelection";
    public override void Execute() => Battle?.ForceEnemyCreatureSelection(int.TryParse(position, CultureInfo.InvariantCulture, out var index) ? index : 0);
}

public sealed class TutorialActionPauseAutoMode(string pause) : TutorialAction
{
    public const string NAME = "pauseAutoMode";
    public override void Execute() => Battle?.PauseAutoMode = bool.TryParse(pause.Split(',')[0], out var paused) && paused;
}

public sealed class TutorialActionUnselectSpell : TutorialAction
{
    public const string NAME = "unselectSpell";
    public override void Execute() => Tell(static (ScreenUI screen) => screen.unselect());
}
