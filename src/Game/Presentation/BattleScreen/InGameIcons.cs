using System.Globalization;
using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>The row of effects beside a life bar, and the counters of wound and build points.</summary>
public sealed class InGameIcons
{
    public const int MAX_ICONS = 8;

    private const int PerRow = 4;
    private const float BossStep = 60, BossCentre = 15;

    private readonly List<Icons> mGOIcons = [];
    private readonly Icons? wounds, builds;
    private readonly SceneObject? mTransformParent;
    private readonly bool mIsBoss;

    public InGameIcons(SceneObject? parent, SceneObject? woundBuildParent, bool isBoss)
    {
        (mTransformParent, mIsBoss) = (parent, isBoss);
        for (var i = 0; i < MAX_ICONS; i++)
            if (Make("Icons", parent).Exists(out var cell)) mGOIcons.Add(cell);
        wounds = Make("WoundBuild", woundBuildParent);
        builds = Make("WoundBuild", woundBuildParent);
    }

    /// <summary>Of signs above the life bar.</summary>
    public int Rows { get; private set; }

    public void configure(IReadOnlyList<ISpellIngredient> effects, int wound, int build)
    {
        var shown = 0;
        // Parasites come first, the newest before the others.
        for (var i = effects.Count - 1; i >= 0; i--)
            if (effects[i].Type == eType.E_PARASITE) Add(effects[i]);
        foreach (var effect in effects)
            if (effect.Type != eType.E_PARASITE) Add(effect);
        for (var i = shown; i < mGOIcons.Count; i++) mGOIcons[i].Enabled = false;
        Count(wounds, "wound", wound);
        Count(builds, "build", build);
        if (mIsBoss) LayOut(shown);
        else Rows = (shown + PerRow - 1) / PerRow;

        void Add(ISpellIngredient effect)
        {
            if (!IsShown(effect) || shown >= mGOIcons.Count || InGameIconsManager.Instance.getBySpell(effect.Name) is not { } info) return;
            // What a creature has for good has no turns left to tell of.
            mGOIcons[shown].configure(InGameIconsManager.Folder + info.IconBattle, effect.Permanent ? 0 : effect.Turns, SecondText(effect));
            mGOIcons[shown++].Enabled = true;
        }
    }

    private static bool IsShown(ISpellIngredient effect) => effect.Turns != 0
        && (effect.UpdateType == eUpdateType.E_TURNS || effect.UpdateType == eUpdateType.E_TURNS_AND_AMOUNT && effect.Amount != 0);

    private static string SecondText(ISpellIngredient effect) => effect switch
    {
        SpellIngredientDebuffNegativeParasite parasite => parasite.TurnsActive.ToString(CultureInfo.InvariantCulture),
        SpellIngredientBuffPositiveIncreaseAttackIncremental rage => rage.TurnsActive.ToString(CultureInfo.InvariantCulture),
        { Type: eType.E_STONE or eType.E_BUFFER_SHIELD } => UIUtils.formatWhole(effect.Amount),
        _ => ""
    };

    private static void Count(Icons? counter, string name, int points)
    {
        if (counter == null) return;
        counter.Owner.SetActive(points > 0);
        if (points > 0 && InGameIconsManager.Instance.getBySpell(name) is { } info) counter.configure(InGameIconsManager.Folder + info.IconBattle, points, "");
    }

    private void LayOut(int shown)
    {
        for (var i = 0; i < shown; i++) mGOIcons[i].RectNode.AnchoredPosition = new Vector2(i * BossStep - (shown - 1) * 0.5f * BossStep + BossCentre, 0);
        UIUtils.setAlpha(mTransformParent, shown == 0 ? 0 : 1);
    }

    private static Icons? Make(string name, SceneObject? parent) => parent == null ? null : parent.Node.Make<Icons>("UI/Prefabs/InGame/" + name);
}
