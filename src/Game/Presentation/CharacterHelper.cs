using static Stonewake.Game.Presentation.Timelines.AEEventsController;

namespace Stonewake.Game.Presentation;

/// <summary>Makes the models of creatures.</summary>
public static class CharacterHelper
{
    public static AnimatorManager CreateAnimatorManager(CreatureData data, bool createShadow, bool isPopupModel)
    {
        var model = new SceneObject(data.Sku);
        _ = new SceneObject("Model", model.Node);
        model.Add<AEEventsController>().Type = EEventsControllerType.EC_GAME_MAIN;
        model.Add<AEEventsController>().Type = EEventsControllerType.EC_GAME_SECONDARY;
        return new AnimatorManager(model);
    }
}
