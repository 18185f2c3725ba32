using static Stonewake.Game.Presentation.Timelines.AEEventsController;

namespace Stonewake.Game.Presentation;

/// <summary>Makes the models of creatures and avatars.</summary>
public static class CharacterHelper
{
    public static AnimatorManager CreateAnimatorManager(CreatureData data, bool createShadow, bool isPopupModel) => Create(data.Sku);

    public static AnimatorManager CreateAvatarAnimator() => Create("Avatar");

    private static AnimatorManager Create(string name)
    {
        var model = new SceneObject(name);
        _ = new SceneObject("Model", model.Node);
        model.Add<AEEventsController>().Type = EEventsControllerType.EC_GAME_MAIN;
        model.Add<AEEventsController>().Type = EEventsControllerType.EC_GAME_SECONDARY;
        return new AnimatorManager(model);
    }
}
