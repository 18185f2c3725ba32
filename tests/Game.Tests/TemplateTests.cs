using System.Reflection;
using Stonewake.Engine;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Tests;

[Trait("Checks", "Content")]
public sealed class TemplateTests
{
    private readonly World world = new HeadlessHost().World;
    private AssetStore Store => world.Assets;

    /// <summary>The game's components are known here, so this is where templates are held against them.</summary>
    [Fact]
    public void Templates_have_all_that_they_name_and_all_that_their_components_want()
    {
        var texts = TranslationFile.Read(Store.LoadText("Languages/english")!);
        var problems = TemplateCheck.Run(Store, component => ProblemsOf(component, texts));
        Assert.True(problems.Count == 0, string.Join('\n', problems));
        Assert.False(world.HasService<GameContext>() || world.HasService<AvatarManager>() || world.HasService<SpecialDungeonManager>(),
            "A template is built on another thread, and there one of its components has made a manager.");
    }

    /// <summary>Templates name components without their namespace.</summary>
    [Fact]
    public void No_two_components_have_the_same_name()
    {
        var twice = new[] { typeof(Component).Assembly, typeof(UIBase).Assembly }.SelectMany(static part => part.GetTypes())
            .Where(static type => type.IsSubclassOf(typeof(Component)) && !type.IsNested)
            .GroupBy(static type => type.Name).Where(static types => types.Count() > 1).SelectMany(static types => types);
        Assert.Empty(twice);
    }

    private IEnumerable<string> ProblemsOf(Component component, IReadOnlyDictionary<string, string> texts)
    {
        foreach (var field in component.GetType().GetProperties()
            .Where(static field => field.PropertyType == typeof(string) && field.IsDefined(typeof(TemplateFieldAttribute))))
            if (field.GetValue(component) is string id && id.StartsWith("TID_", StringComparison.Ordinal) && !texts.ContainsKey(id))
                yield return $"there is no text {id}";
        if (component is PushButton or ScrollBox)
            for (var above = component.Node.Parent; above is not null; above = above.Parent)
                if (above.Owner.Get<Graphic>() is { IsTouchTarget: false } && above.Owner.Get<AlphaGroup>() is { BlocksTouches: false, Interactable: true })
                    yield return $"no touch reaches it, {above.Owner.Name} lets them through";
        var bar = component switch { IScreen screen => screen.NavBar, IPopup popup => popup.NavBar, _ => "" };
        if (bar.Length > 0 && Store.Load<ObjectTemplate>("UI/Prefabs/Navigation/NavigationBars/" + bar) == null)
            yield return $"there is no navigation bar {bar}";
        foreach (var picture in component is IScreen { NeedsToLoadBackground: true } place ? new[] { place.mBackgroundImage, place.mBackgroundImageLow } : [])
            if (picture.Length > 0 && Store.Load<Sprite>("UI/Assets/Backgrounds/Art BGS/" + picture) == null) yield return $"there is no background {picture}";
    }
}
