using Stonewake.Engine.Ui;
using static Stonewake.Game.Presentation.BattleScreen.CreatureCounterArrowsManager;

namespace Stonewake.Game.Tutorial.Actions;

/// <summary>Puts a ring around something. Whatever is pointed at can be touched, also after a lock.</summary>
public abstract class TutorialActionShowHighlightUIGameObject : TutorialAction
{
    private const float AboveButtons = 50;

    /// <param name="lifts">Nothing else on the screen can be touched.</param>
    protected static void highlight(Func<SceneObject?> find, bool lifts = false) =>
        TutorialManager.Instance.SetCurrentHighlight(new(() => Free(find())) { Lifts = lifts });

    /// <summary>An arrow instead of the ring.</summary>
    protected static void arrow(Func<SceneObject?> find, bool destroyPrevious = false) =>
        TutorialManager.Instance.SetCurrentHighlight(
            new(() => Free(find())) { IsRing = false, Lifts = true, Above = AboveButtons, ReplacesArrow = destroyPrevious });

    /// <summary>The last one in the tree with this name.</summary>
    internal static SceneObject? Find(string name)
    {
        if (!UIManager.Instance.getCanvasFromLayer(UIManager.eUILayer.E_NORMAL_UI).Exists(out var canvas)) return null;
        return canvas.Node.Descendants.Select(static node => node.Owner).LastOrDefault(thing => thing.Name == name || thing.Name == name + "(Clone)");
    }

    private static SceneObject? Free(SceneObject? thing)
    {
        if (thing.Exists() && thing.Get<AlphaGroup>().Exists(out var group) && group.Alpha > 0) group.BlocksTouches = true;
        return thing;
    }
}

public class TutorialActionShowHighlight(string name) : TutorialActionShowHighlightUIGameObject
{
    public const string NAME = "showHighlight";
    public override void Execute() => highlight(() => Find(name), lifts: true);
}

/// <summary>Only if the team is smaller than this.</summary>
public sealed class TutorialActionShowHighlightAutoIfNeeded(int creatures) : TutorialActionShowHighlight("Auto")
{
    public new const string NAME = "showHighlightAutoIfNeeded";

    public override void Execute()
    {
        if (Ask((ScreenCharacterSelection screen) => screen.CountSelected < creatures)) base.Execute();
    }
}

/// <summary>The way back to the player's own house, while he looks at another one.</summary>
public sealed class TutorialActionShowHighlightCurrentMagicHouseIfNeeded : TutorialActionShowHighlightUIGameObject
{
    public const string NAME = "showHighlightCurrentMagicHouseIfNeeded";

    public override void Execute()
    {
        if (AvatarManager.Instance.HouseSku is { Length: > 0 } house && Ask((ScreenAvatarSkillEdit editor) => editor.MagicHouse != house))
            highlight(static () => Ask(static (ScreenAvatarSkillEdit editor) => editor.MagicHouseButton), lifts: true);
    }
}

public sealed class TutorialActionShowArrowHighlight(string name) : TutorialActionShowHighlightUIGameObject
{
    public const string NAME = "showArrowHighlight";
    public override void Execute() => arrow(() => Find(name));
}

public sealed class TutorialActionShowVeil(string name) : TutorialAction
{
    public const string NAME = "showVeil";
    public override void Execute() => TutorialManager.Instance.VeilObject(TutorialActionShowHighlightUIGameObject.Find(name));
}

public sealed class TutorialActionHideVeil : TutorialAction
{
    public const string NAME = "hideVeil";
    public override void Execute() => TutorialManager.Instance.DropVeil();
}

public sealed class TutorialActionRemoveHighlight : TutorialAction
{
    public const string NAME = "removeHighlight";

    public override void Execute()
    {
        TutorialManager.Instance.RemoveHighlights();
        TutorialManager.Instance.HideVeil();
    }
}

/// <summary>The last enemy that stands.</summary>
public sealed class TutorialActionShowHighlightInScene(string kind) : TutorialAction
{
    public const string NAME = "showHighlightInScene";

    private static Creature? Enemy => Battle?.Units(enemies: true).LastOrDefault(static unit => !unit.IsDead);

    public override void Execute()
    {
        if (kind == "enemy")
            TutorialManager.Instance.SetCurrentHighlight(new(static () => Ask(static (ScreenUI screen) => screen.Owner)) { IsOptional = true, Place = Seen });
    }

    private static Vector3? Seen() =>
        Enemy.Exists(out var unit) && unit.Model.Exists(out var model) && model.GetBelow<BoxShape>().Exists(out var box)
            && BattleCameraManager.SharedInstance.Eye.Exists(out var camera)
            ? camera.WorldToScreen(box.WorldBounds.Centre) with { Z = 0 } : null;
}

/// <summary>Its name is tapped like the house, and no other house stands before it.</summary>
public sealed class TutorialActionShowHighlightInBuilding(string name) : TutorialAction
{
    public const string NAME = "showHighlightInBuilding";

    public override void Execute()
    {
        if (CityBuildingManager.BuildingStrToEnum(name) is var type && type != CityBuildingManager.eBuildingType.E_NONE)
            TutorialManager.Instance.SetCurrentHighlight(new(() => Ask((ScreenCityBuilding town) => town.getNamePlate(type))));
    }
}

/// <summary>Without a sku the first one of the team.</summary>
public sealed class TutorialActionShowHighlightLifeBar(string creature) : TutorialAction
{
    public const string NAME = "showHighlightLifeBar";

    private const float AboveBars = 80;

    public override void Execute() =>
        TutorialManager.Instance.SetCurrentHighlight(new(Find) { IsRing = false, IsOptional = true, Above = AboveBars, ReplacesArrow = true });

    private SceneObject? Find()
    {
        var team = Battle?.Units(enemies: false) ?? [];
        var unit = creature.Length == 0 ? team.FirstOrDefault() : team.LastOrDefault(unit => unit.CreatureSku == creature);
        return unit.Exists() && unit.Canvas.Exists(out var canvas) && canvas.Lifebar.Exists(out var bar) ? bar.Owner : null;
    }
}

/// <summary>An enemy who is weak against the creature whose turn it is, or strong, as the number says.</summary>
public sealed class TutorialActionShowHighlightInArrows(int type) : TutorialAction
{
    public const string NAME = "showHighlightInArrow";

    private const float AboveArrows = 80;

    public override void Execute() =>
        TutorialManager.Instance.SetCurrentHighlight(
            new(() => Battle?.GetArrowOfType((eCounterType)type)) { IsRing = false, IsOptional = true, Above = AboveArrows });
}

public sealed class TutorialActionShowHighlightFirstEngravedRunesAndUnlock : TutorialActionShowHighlightUIGameObject
{
    public const string NAME = "showHighlightFirstEngravedRunesAndUnlock";
    public override void Execute() => highlight(static () => Ask(static (ScreenCharacterRunes screen) => screen.EngravedRune));
}

/// <summary>The first set of the drawer that has something for the creature, or the first such rune of the open set.</summary>
public sealed class TutorialActionShowHighlightAndUnlockRunes(bool isFilter) : TutorialActionShowHighlightUIGameObject
{
    public const string NAME = "showHighlightFirstItemRunesAndUnlock";

    public override void Execute() => highlight(() => Ask((ScreenCharacterRunes screen) =>
        (isFilter ? screen.EngravableRuneType : screen.EngravableRune).Exists(out var fitting) ? fitting : screen.getFirstListItem(isFilter)));
}

public sealed class TutorialActionShowHighlightFirstAvailableCreatureAndUnlock : TutorialActionShowHighlightUIGameObject
{
    public const string NAME = "showHighlightFirstAvailableCreatureAndUnlock";
    public override void Execute() => highlight(static () => Ask(static (ScreenCharacterSelection screen) => screen.getFirstSelectableGO()));
}

public sealed class TutorialActionHighlightAndUnlockHighestSpellAvalable : TutorialActionShowHighlightUIGameObject
{
    public const string NAME = "highlightAndUnlockHighestSpellAvalable";

    public override void Execute()
    {
        if (Ask(static (ScreenUI screen) => screen.isCreatureSpellEnabled(2) ? 3 : screen.isCreatureSpellEnabled(1) ? 2 : 1) is not (> 0 and var number))
            return;
        var spell = FormattableString.Invariant($"CreatureSpell{number}");
        foreach (var name in (string[])[spell, "PlayerUI", "Button"]) new TutorialActionUnlockUIElement(name).Execute();
        highlight(() => Find(spell), lifts: true);
    }
}

public sealed class TutorialActionShowHighlightFirstCollectableMission : TutorialActionShowHighlightUIGameObject
{
    public const string NAME = "showHighlightFirstCollectableMission";
    public override void Execute() => highlight(static () => Ask(static (ScreenMissions screen) => screen.FirstCollectButtonAchievement));
}

/// <summary>What a level may bring, on the region's map.</summary>
public sealed class TutorialActionShowHighlightReward(string type) : TutorialActionShowHighlightUIGameObject
{
    public const string NAME = "showHighlightReward";

    public override void Execute()
    {
        if (type.Length > 0) arrow(() => Ask((ScreenMapDetail map) => map.getFirstRewardOfType(TSingleReward.strToEnum(type))), destroyPrevious: true);
    }
}
