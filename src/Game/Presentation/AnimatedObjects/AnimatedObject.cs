namespace Stonewake.Game.Presentation.AnimatedObjects;

/// <summary>Holds a thing that plays actions like a creature: a trunk, a stone, a building.</summary>
public sealed class AnimatedObject : Component
{
    private const string Objects = "Scene/Objects/";

    private SceneObject? mObject;

    public AnimatedObjectData? Data { get; private set; }

    public bool Updating => ActionsManager.SharedInstance.GetCurrentPlayingAction(mObject) is not null;

    /// <summary>Lets an object play actions. What is seen of it lies below its child "Model".</summary>
    public static SceneObject? CreateAnimatedObject(SceneObject? thing, ActionsData? actions, string layer, bool createShadow, bool addHeightModifier)
    {
        if (thing == null) return null;
        AssignAnimation(thing, actions);
        var body = thing.FindChild("Model");
        if (body == null) return thing;
        if (addHeightModifier) body.Add<CharacterHeightModifier>().IsCreature = false;
        if (createShadow) CharacterHelper.AddGroundShadow(thing, body);
        UIUtils.setLayer(body, layer);
        return thing;
    }

    public static SceneObject? AssignAnimation(SceneObject? thing, ActionsData? actions)
    {
        if (thing != null) CharacterHelper.AddControllers(thing, actions, AEEventsController.EEventsControllerType.EC_GAME_MAIN);
        return thing;
    }

    /// <summary>Nothing for an unknown sku.</summary>
    public void create(string sku)
    {
        if (AnimatedObjectCollectionManager.Instance.get(sku) is not { } data) return;
        Data = data;
        var template = World.Current.Assets.Load<ObjectTemplate>(Objects + data.AnimationPath);
        if (template == null) return;
        mObject = CreateAnimatedObject(template.Create(Node), ActionsDataLoader.Find($"{Objects}{data.FileName}/ActionsData/CharacterActionsData"),
            "Models", createShadow: false, addHeightModifier: true);
    }

    public bool contains(SceneObject? other) => UIUtils.is1stChildOf2nd(other, Owner);
    public void idle(float offset) => __playAction("ACTION_IDLE", false, offset);

    public void __playAction(string action, bool critical, float offset) =>
        ActionsManager.SharedInstance.PlayAction(mObject, null, action, critical, 1, offset);

    public void clean()
    {
        if (mObject != null && mObject.Get<AEEventsController>().Exists(out var controller)) controller.ClearActions();
    }
}
