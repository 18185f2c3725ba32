using Stonewake.Game.Tests.Ui;
using static Stonewake.Game.Collection.CreatureHolder.eMode;

namespace Stonewake.Game.Tests.Collection;

public sealed class HolderTests
{
    private readonly InterfaceWorld ui = new();
    private readonly CreatureHolder holder;
    private readonly List<string> told = [];

    public HolderTests()
    {
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
        var root = new SceneObject("Board", rect: true);
        UIManager.Instance.addElementToLayer(root, UIManager.eUILayer.E_NORMAL_UI, false);
        InterfaceWorld.Fill(root);
        holder = root.Node.Make<CreatureHolder>(CreatureHolder.Template);
    }

    private bool Seen(string part) => holder.Owner.FindBelow(part)!.ActiveSelf;

    private void Wait()
    {
        Patience.Await(() => holder.IsPartialyLoaded, () => ui.Run(0));
        Assert.True(holder.IsPartialyLoaded);
    }

    [Fact]
    public void A_place_of_the_team_keeps_its_creature_until_the_player_takes_it_out()
    {
        string first = CreatureManager.Instance.addCreature("creature_0000"), second = CreatureManager.Instance.addCreature("creature_0024");
        foreach (var id in new[] { first, second }) holder.setUp(E_CHARACTER_SELECTION_POPUP, id, (closed, _) => told.Add(closed), false, "CharacterSelection");
        Wait();
        Assert.Equal((first, true, true, false), (holder.ID, Seen("CreatureInfo"), Seen("ButtonCancel"), Seen("Base")));
        ui.Tap(holder.Owner.FindBelow("ButtonCancel")!);
        ui.Run(0.1);
        Assert.Equal((false, "", true), (holder.HasCreature, holder.ID, Seen("Base")));
        Assert.True(holder.Model == null);
        holder.setUp(E_CHARACTER_SELECTION_POPUP, second, (closed, _) => told.Add(closed), false, "CharacterSelection");
        Wait();
        ui.Tap(holder.Owner.FindBelow("ButtonCancel")!);
        Assert.Equal([first, second], told);
    }

    /// <summary>The model may still be on its way, and its page hidden meanwhile.</summary>
    [Theory]
    [InlineData(E_CHARACTER_SELECTION_POPUP)]
    [InlineData(E_CHARACTER_COMPARE_SCREEN)]
    public void A_creature_that_is_taken_out_at_once_does_not_come_back(CreatureHolder.eMode mode)
    {
        holder.setUp(mode, CreatureManager.Instance.addCreature("creature_0000"), null, false, "CharacterSelection");
        holder.Owner.SetActive(false);
        holder.unSetUp(false);
        holder.Owner.SetActive(true);
        Assert.True(Patience.Await(static () => !World.Current.Assets.IsLoading, () => ui.Run(0)));
        ui.Run(0);
        Assert.True(holder.Model == null);
    }

    [Fact]
    public void Runes_stand_in_the_holes_of_their_shape()
    {
        var creature = CreatureManager.Instance.get(CreatureManager.Instance.addCreature("creature_0000"))!;
        string[] shapes = [.. Enumerable.Range(0, RuneManager.Instance.CountShapes).Select(static i => RuneManager.Instance.getShapeAt(i)!.Sku)];
        var rune = RuneManager.Instance.getRunesByTypeRarityAndShape(["rune_type_0001"], ["rune_rarity_0001"], [shapes[1]], [1])[0].Sku;
        creature.addRuneSku(RuneManager.Instance.addRune("7", rune, null, isNew: false));
        holder.setUp(E_CHARACTER_MANAGEMENT_SCREEN, creature.ID, (closed, _) => told.Add(closed), true, "CharacterManagement");
        holder.setCallbackClickOnRunes(() => told.Add("runes"));
        Assert.Equal(["", "", "7", "", "", ""], holder.RuneHoles.Select(static hole => hole.RuneHolder.Sku));
        Assert.Equal(5, holder.Owner.GetAllBelow<CreatureHolderRune>().Count(static hole => hole.Owner.FindBelow("Plus")!.ActiveSelf));
        Assert.Equal((false, false), (Seen("ButtonCancel"), Seen("CreatureInfo")));
        ui.Run(0);
        ui.Tap(holder.RuneHoles[0].RuneHolder.Owner);
        Assert.Equal(["runes"], told);
    }
}
