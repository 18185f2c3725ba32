using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.BattleResults;

/// <summary>Side by side, what the avatar and each creature have learned and done in the battle.</summary>
public sealed class PopupNavNewCreaturesBattleStats : Component
{
    private const string AvatarId = "-1";
    private const float WidestGap = 110;

    [Part("Experience")] private SceneObject experience = null!;
    [Part("Statistics")] private SceneObject statistics = null!;

    private readonly List<PopupVictoryDefeatLootXP> mGOCreatureXPs = [];

    /// <param name="avatarXPBefore">What the avatar had before the battle.</param>
    public void setUp(PopupVictoryDefeatNavNew controller, float avatarXPBefore, long xpPerAvatar, long xpPerCreature, IReadOnlyList<string> creatureIds)
    {
        experience.Node.Make<PopupVictoryDefeatLootXP>(PopupVictoryDefeatLootXP.Template).setUpAvatar(avatarXPBefore, xpPerAvatar, controller.avatarLevelUp);
        statistics.Node.Make<ListCreatureBattleStats>(ListCreatureBattleStats.Template).setUp(AvatarId, true);

        var (best, most) = (0, 0f);
        foreach (var id in creatureIds)
        {
            if (CreatureManager.Instance.get(id) is null) continue;
            var deeds = statistics.Node.Make<ListCreatureBattleStats>(ListCreatureBattleStats.Template);
            deeds.setUp(id, false);
            if (deeds.MVP > most) (best, most) = (mGOCreatureXPs.Count, deeds.MVP);
            var row = experience.Node.Make<PopupVictoryDefeatLootXP>(PopupVictoryDefeatLootXP.Template);
            row.setUp(id, xpPerCreature);
            mGOCreatureXPs.Add(row);
        }
        if (controller.IsVictory && mGOCreatureXPs.Count > 0) mGOCreatureXPs[best].setMVPCreature();
        Spread(experience);
        Spread(statistics);
    }

    /// <summary>A small team takes the room of a large one.</summary>
    private static void Spread(SceneObject row)
    {
        if (!row.Get<RowLayout>().Exists(out var line)) return;
        var team = row.Node.Children.OfType<RectNode>().ToArray();
        var free = ((RectNode)row.Node).Rect.Width - team.Sum(static member => member.Rect.Width);
        line.Gap = line.Gap with { X = Math.Clamp(free / (team.Length + 1), line.Gap.X, WidestGap) };
    }

    public void translate() => Owner.GetAllBelow<PopupVictoryDefeatLootXP>().ForEach(static row => row.translate());
}

/// <summary>Damage dealt, damage kept off and life given, in numbers and beside the best of the battle.</summary>
public sealed class ListCreatureBattleStats : Component
{
    public const string Template = "UI/Prefabs/Lists/ListCreatureBattleStats";

    [Part("DamageDealt")] private TextView mDamageDealtText = null!;
    [Part("DamageResisted")] private TextView mDamageResistedText = null!;
    [Part("DamageHealed")] private TextView mDamageHealedText = null!;
    [Part("DamageDealtBar")] private UIFXWidthFromTo mGODamageDealt = null!;
    [Part("DamageResistedBar")] private UIFXWidthFromTo mGODamageResisted = null!;
    [Part("DamageHealedBar")] private UIFXWidthFromTo mGODamageHealed = null!;
    [Part("Legend")] private SceneObject legend = null!;

    /// <summary>What it was worth to the team.</summary>
    public float MVP { get; private set; }

    public void setUp(string creatureId, bool isAvatar)
    {
        Scene.calculateMVPValues(creatureId, out var dealt, out var resisted, out var healed, out var mvp);
        MVP = mvp;
        var best = Scene.Current?.mSceneStats;
        setUpProgressBar(mDamageDealtText, mGODamageDealt, dealt, best?.MaxDamageDealt ?? 0);
        setUpProgressBar(mDamageResistedText, mGODamageResisted, resisted, best?.MaxDamageResisted ?? 0);
        setUpProgressBar(mDamageHealedText, mGODamageHealed, healed, best?.MaxDamageHealed ?? 0);
        legend.SetActive(isAvatar);
    }

    private static void setUpProgressBar(TextView? label, UIFXWidthFromTo? bar, int value, float most)
    {
        UIUtils.setText(label, UIUtils.formatWhole(value));
        if (!bar.Exists()) return;
        bar.WidthTo = most > 0 ? value / most * bar.RectNode.Rect.Width : 0;
        bar.RectNode.SizeDelta = bar.RectNode.SizeDelta with { X = 0 };
    }

    /// <summary>They grow when they are seen, not behind the celebration.</summary>
    protected override void OnFirstFrame()
    {
        foreach (var bar in new[] { mGODamageDealt, mGODamageResisted, mGODamageHealed }) bar.execute("");
    }
}
