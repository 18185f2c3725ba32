using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>Whom a team will meet, bosses in front, and who of them has to fear it.</summary>
public sealed class WhoWaits : Component
{
    [Part("Enemies")] private SceneObject enemies = null!;

    private readonly List<(ListCreatureCircularCard Card, ImageView Sign)> cards = [];

    /// <summary>Cards beyond this would be too small.</summary>
    [TemplateField] public int Most { get; set; } = 4;

    /// <summary>Hidden where nobody waits.</summary>
    /// <param name="beaten">So many waves are won already.</param>
    public void show(string difficultyLevelSku, int beaten = 0)
    {
        var waves = (DungeonContent.Of(difficultyLevelSku)?.getWaves(difficultyLevelSku) ?? []).Skip(beaten);
        var all = waves.SelectMany(EnemyDescription.Of);
        foreach (var enemy in all.OrderByDescending(static enemy => enemy.InBattleType).DistinctBy(static enemy => enemy.Sku).Take(Most))
        {
            var place = enemies.Node.Make("UI/Prefabs/Lists/WhoWaitsEnemy");
            var card = place.FindBelow("Card")!.Node.Make<ListCreatureCircularCard>(ListCreatureCircularCard.Template);
            card.setUp(enemy.Sku, CreatureStats.eMode.E_CLASS_ELEMENT_LEVEL, enemy);
            card.setPressedCallback(static tapped => EnemyDescription.Show(tapped));
            cards.Add((card, place.FindBelow("Sign")!.Get<ImageView>()!));
        }
        Owner.SetActive(cards.Count > 0);
    }

    /// <summary>An arrow up where somebody of the team has the better element, down where all have the worse one.</summary>
    public void compare(IReadOnlyCollection<CreatureData> team)
    {
        foreach (var (card, sign) in cards)
        {
            var best = team.Select(own => CreatureConfigurationsManager.Instance.getElement(own.Element)?.getCounter(card.Element) ?? 1).DefaultIfEmpty(1)
                .Max();
            sign.Owner.SetActive(best != 1);
            if (best != 1) sign.Sprite = World.Current.Assets.Load<Sprite>(best > 1 ? "UI/Art/Icons/Attack+Up" : "UI/Art/Icons/Attack+Down");
        }
    }
}
