namespace Stonewake.Game.ActionsEditor;

/// <summary>A model that can be brought to the stage.</summary>
/// <param name="Folder">Below "Scene", without the model's own name.</param>
/// <param name="Element">That of a creature at home; the figure and house of an avatar.</param>
public sealed record EditedModel(EditedModel.EKind Kind, string Folder, string Name, string Element)
{
    public enum EKind { E_CREATURE, E_BOSS, E_AVATAR, E_THING }

    private const string Figure = "01";

    public bool HasElements => Kind is EKind.E_CREATURE or EKind.E_BOSS;

    public Texture? Portrait => Kind switch
    {
        EKind.E_AVATAR => World.Current.Assets.Load<Texture>("Scene/Avatar/Complements/" + $"Head/UI/head-{Element.Split('_')[0]}-{Figure}"),
        EKind.E_THING => null,
        _ => World.Current.Assets.Load<Texture>($"Scene/Creatures/{Name}/UI/transparent_{Element}_")
    };

    public static List<EditedModel> All(EKind kind) => kind switch
    {
        EKind.E_CREATURE => Of(kind, CreatureManager.Instance.Templates),
        EKind.E_BOSS => [.. Of(kind, CreatureManager.Instance.Bosses)
            .ExceptBy(Of(EKind.E_CREATURE, CreatureManager.Instance.Templates).Select(static model => model.Name), static model => model.Name)],
        EKind.E_AVATAR => [.. new[] { "boy", "girl" }.SelectMany(static figure => MagicHouseManager.Instance.getMagicHouseNames()
            .Select(house => new EditedModel(EKind.E_AVATAR, "Avatar", "Avatar", $"{figure}_{house}")))],
        _ => [.. Enumerable.Range(0, AnimatedObjectCollectionManager.Instance.Count)
            .Select(static index => AnimatedObjectCollectionManager.Instance.getAt(index)!)
            .DistinctBy(static thing => thing.AnimationPath)
            .Select(static thing => new EditedModel(EKind.E_THING, "Objects/" + thing.FileName, thing.AnimationPath, ""))]
    };

    public string ModelPath => $"Scene/{Folder}/{Name}";

    /// <summary>Path of its actions: those of a type, or with an empty type those that it always has.</summary>
    public string ActionsPath(string type) => $"Scene/{Folder}/ActionsData/CharacterActionsData{(type == "" ? "" : "_" + type)}";

    /// <summary>None if it can't be made.</summary>
    public AnimatorManager? Create(string element)
    {
        switch (Kind)
        {
            case EKind.E_AVATAR:
                var avatar = CharacterHelper.CreateAnimatorManager(CharacterHelper.AvatarPath,
                    createShadow: true, isPopupModel: false, "", addHeightModifier: true);
                if (avatar is null) return null;
                if (Element.Split('_') is [var genre, var house]) CharacterHelper.LoadAvatarComplements(avatar.ModelRoot, house, genre, 1, Figure, Figure, isPopupModel: false);
                CharacterHelper.PostCreateAnimator(avatar.ModelRoot, isPopupModel: false);
                return avatar;
            case EKind.E_THING:
                var template = World.Current.Assets.Load<ObjectTemplate>("Scene/Objects/" + Name);
                if (template == null) return null;
                var thing = new AnimatorManager(template);
                AnimatedObject.CreateAnimatedObject(thing.ModelRoot, ActionsDataLoader.Find(ActionsPath("")),
                    "Models", createShadow: false, addHeightModifier: true);
                return thing;
            default:
                var creature = CharacterHelper.CreateAnimatorManager(ModelPath, createShadow: true, isPopupModel: false, element, addHeightModifier: true);
                CharacterHelper.PostCreateAnimator(creature?.ModelRoot, isPopupModel: false);
                return creature;
        }
    }

    private static List<EditedModel> Of(EKind kind, TCreaturesManagement creatures) =>
        [.. creatures.Creatures.Values.Where(static creature => creature.AnimationPath.Contains('/'))
        .DistinctBy(static creature => creature.AnimationPath)
        .Select(creature => new EditedModel(kind, "Creatures/" + creature.AnimationPath.Split('/')[0], creature.FileName, creature.Element))];
}
