using static Stonewake.Game.Presentation.Timelines.AEEventsController;

namespace Stonewake.Game.Presentation.Characters;

/// <summary>Makes the models of creatures and avatars and gives them what they need to play actions.</summary>
public static partial class CharacterHelper
{
    private const string Creatures = "Scene/Creatures/", ActionsFile = "/ActionsData/CharacterActionsData";

    /// <summary>On which models stand that have no place around them.</summary>
    internal const string Plane = "Utils/Meshes/Plane";

    private static readonly PerWorld<ObjectTemplate> nobody = new(Nobody), unseen = new(static () => new ObjectTemplate(SceneObject.Inert("Unseen")));

    /// <summary>None if the creature's model is missing.</summary>
    public static AnimatorManager? CreateAnimatorManager(CreatureData data, bool createShadow, bool isPopupModel) =>
        CreateAnimatorManager(GetAnimatorCreaturePath(data), createShadow, isPopupModel, data.Element, addHeightModifier: true);

    public static AnimatorManager? CreateAnimatorManager(string path, bool createShadow, bool isPopupModel, string element, bool addHeightModifier)
    {
        var template = AddressablesManager.Instance.LoadAsset<ObjectTemplate>(path);
        if (template == null)
        {
            World.Current.Log.Error($"There is no model {path}.");
            return null;
        }
        var made = new AnimatorManager(template);
        ConfigureAnimatorManager(made, path, createShadow, isPopupModel, element, addHeightModifier);
        return made;
    }

    /// <summary>For the interface: without a shadow, and at the height that its stage gives it.</summary>
    public static AnimatorManager? CreateForCanvas(CreatureData creature) =>
        CreateAnimatorManager(GetAnimatorCreaturePath(creature), createShadow: false, isPopupModel: true, creature.Element, addHeightModifier: false);

    /// <summary>Somebody who fights must be there even without a model: others aim at him, and the battle waits for him.
    /// Where nobody looks no fighter has a body.</summary>
    /// <param name="dress">Puts on what is not part of the model.</param>
    public static AnimatorManager CreateFighter(string path, string element, Action<AnimatorManager>? dress = null)
    {
        var isWatched = Scene.Current is not { IsUnwatched: true };
        var made = isWatched && World.Current.Assets.HasPictures
            ? CreateAnimatorManager(path, createShadow: true, isPopupModel: false, element, addHeightModifier: true)
            : null;
        if (made is null)
        {
            made = new AnimatorManager((isWatched ? nobody : unseen).Value) { IsUnseen = !isWatched };
            if (isWatched) ConfigureAnimatorManager(made, path, createShadow: false, isPopupModel: false, element, addHeightModifier: false);
            else TellActions(made.ModelRoot!, path, element);
            return made;
        }
        dress?.Invoke(made);
        made.RememberAlpha();
        PostCreateAnimator(made.ModelRoot, isPopupModel: false);
        return made;
    }

    /// <summary>Whoever fights unseen plays nothing, but its hits are those of its actions.</summary>
    private static void TellActions(SceneObject root, string path, string element)
    {
        var actions = ActionsOf(path);
        element = CreatureConfigurationsManager.GetRelatedElement(element);
        var controller = root.Add<AEEventsController>();
        controller.ComponentEnabled = false;
        controller.SetActionsDataRelated(ActionsDataLoader.Find(actions));
        if (element != "") controller.SetElementActionsDataRelated(ActionsDataLoader.Find($"{actions}_{element}"), element);
    }

    /// <summary>Has a creature's actions read on other threads.</summary>
    public static IEnumerable<IPending> LoadActions(CreatureData data)
    {
        var actions = ActionsOf(GetAnimatorCreaturePath(data));
        return [ActionsDataLoader.Begin(actions), ActionsDataLoader.Begin($"{actions}_{CreatureConfigurationsManager.GetRelatedElement(data.Element)}")];
    }

    public static string GetAnimatorCreaturePath(CreatureData data) => Creatures + data.ModelPath;

    public static void ConfigureAnimatorManager(AnimatorManager? made, string path,
        bool createShadow, bool isPopupModel, string element, bool addHeightModifier)
    {
        if (made is null || made.ModelRoot == null) return;
        var root = made.ModelRoot;
        var actions = ActionsOf(path);
        element = CreatureConfigurationsManager.GetRelatedElement(element);
        AddControllers(root, ActionsDataLoader.Find(actions), EEventsControllerType.EC_GAME_MAIN, EEventsControllerType.EC_GAME_SECONDARY);
        root.Get<AESoundsController>()!.Speaker = Path.GetFileName(SkinsManager.Instance.modelWithoutSkin(path));

        var body = root.FindChild("Model");
        if (body == null) return;
        if (addHeightModifier) body.Add<CharacterHeightModifier>();
        var lid = body.Add<CharacterEyeLid>();
        body.Add<CharacterGhostController>();
        UIUtils.setLayer(body, "Models");
        if (createShadow && !path.Contains("Eel/Eel")) AddGroundShadow(root, body);
        if (element == "") return;

        var ofElement = ActionsDataLoader.Find($"{actions}_{element}");
        foreach (var controller in root.GetAll<AEEventsController>()) controller.SetElementActionsDataRelated(ofElement, element);
        Dress(root, path[..path.LastIndexOf('/')], element, __existsAnElement, lid);
        if (ofElement != null && isPopupModel) root.Get<AEDecorationsController>()!.CreateDecorationsFromActionsData();
    }

    /// <summary>A dark spot, where the sun throws no shadows.</summary>
    internal static void AddGroundShadow(SceneObject root, SceneObject body)
    {
        if (GlobalConfiguration.QUALITY_HIGH_SHADOWS) return;
        var template = World.Current.Assets.Load<ObjectTemplate>("Scene/Decorations/GroundShadows/GroundShadows");
        if (template == null) return;
        var shadow = template.Create(body.Node);
        shadow.Node.Place(Vector3.Zero, Quaternion.Identity, shadow.Node.LocalScale);
        UIUtils.setLayer(shadow, "GroundShadowSimple");
        if (!shadow.GetBelow<GroundShadowModifier>().Exists(out var modifier)) return;
        var armature = body.FindBelow("Armature");
        var bone = armature == null ? null : armature.FindBelow("Root");
        if (bone != null) modifier.SetIsAttachedToRoot(bone.Node);
        var box = body.Get<BoxShape>();
        if (box == null) modifier.SetDefaultOffsetAndScale(Vector3.Zero, new Vector3(10, 1, 10));
        else modifier.SetDefaultOffsetAndScale(box.Centre with { Y = 0 }, box.WorldBounds.Size / body.Node.LocalScale);
        foreach (var controller in root.GetAll<AEEventsController>()) controller.m_kGroundShadowModifier = modifier;
    }

    private static string ActionsOf(string path) => path[..path.LastIndexOf('/')] + ActionsFile;

    /// <summary>What plays actions and shows what happens in them.</summary>
    /// <param name="types">Reactions of fighters play on a second controller, beside what the model does.</param>
    internal static void AddControllers(SceneObject root, ActionsData? actions, params ReadOnlySpan<EEventsControllerType> types)
    {
        foreach (var type in types)
        {
            var controller = root.Add<AEEventsController>();
            controller.Type = type;
            controller.SetActionsDataRelated(actions);
        }
        root.Add<AEParticlesController>();
        root.Add<AEProjectilesController>();
        root.Add<AETrailsController>();
        root.Add<AESceneEffectsController>();
        root.Add<AESoundsController>();
        root.Add<AEDecorationsController>();
    }

    /// <summary>Lets the materials follow tints and light.</summary>
    public static void PostCreateAnimator(SceneObject? root, bool isPopupModel, Node? light = null)
    {
        var body = root == null ? null : root.FindChild("Model");
        if (body != null && body.Get<StonewakeShadersUpdater>() == null) body.Add<StonewakeShadersUpdater>().SetIsPopupModel(isPopupModel, light);
    }

    /// <summary>The first element that the name contains between underscores, or an empty text.</summary>
    public static string __existsAnElement(string name)
    {
        var elements = CreatureConfigurationsManager.Instance;
        for (var i = 0; i < elements.CountElements; i++)
            if (name.Contains($"_{elements.getElementNameAt(i)}_")) return elements.getElementNameAt(i);
        return "";
    }

    /// <summary>Shows the parts of this look, hides those of others, and exchanges materials that belong to another one.</summary>
    /// <param name="lookIn">Finds the look that a name speaks of.</param>
    private static void Dress(SceneObject model, string folder, string look, Func<string, string> lookIn, CharacterEyeLid? lid)
    {
        foreach (var view in model.GetAllBelow<SurfaceView>(inactive: false))
        {
            var name = view.Owner.Name;
            if (lid != null && name.Contains("_eyeopen_")) lid.SetEyeOpenRenderer(view);
            if (lid != null && name.Contains("_eyeclose_")) lid.SetEyeCloseRenderer(view);
            if (lookIn(name) is { Length: > 0 } only) view.ComponentEnabled = only == look;
            for (var i = 0; i < view.SharedMaterials.Count; i++)
            {
                var worn = view.SharedMaterials[i].Name;
                if (lookIn(worn) is not { Length: > 0 } other || other == look) continue;
                var wanted = AddressablesManager.Instance.LoadAsset<SurfaceMaterial>($"{folder}/Materials/{worn.Replace($"_{other}_", $"_{look}_")}");
                if (wanted != null) view.Materials[i] = wanted.Copy();
            }
        }
    }

    private static ObjectTemplate Nobody()
    {
        var template = new ObjectTemplate(SceneObject.Inert("Nobody"));
        var box = SceneObject.Inert("Model", parent: template.Root).Add<BoxShape>();
        (box.Centre, box.Size) = (new Vector3(0, 0.8f, 0), new Vector3(1, 1.6f, 1));
        return template;
    }
}
