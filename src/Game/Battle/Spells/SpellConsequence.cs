using static Stonewake.Game.Battle.Ingredients.ISpellIngredient;

namespace Stonewake.Game.Battle.Spells;

/// <summary>Effects that follow a spell. They can't be resisted.</summary>
public sealed class SpellConsequence
{
    public readonly record struct TSpellConsequencePart(string effect, string param, string target);

    private readonly List<TSpellConsequencePart> mParts = [];
    private readonly List<string> mBuffIcons = [];

    /// <summary>Of creatures, and of avatars.</summary>
    private readonly List<ISpellIngredient>?[] effects = new List<ISpellIngredient>?[2];

    public SpellConsequence(DefinitionNode definition)
    {
        for (var n = 0; definition.Has($"effect{n}"); n++)
        {
            var part = new TSpellConsequencePart(definition.Get($"effect{n}"), definition.Get($"params{n}"), definition.GetAsString($"target{n}", "one"));
            mParts.Add(part);
            if (InGameIconsManager.Instance.getBySpell(part.effect) is { } icon) mBuffIcons.Add(InGameIconsManager.Folder + icon.Icon);
        }
    }

    public IReadOnlyList<string> getBuffIcons() => mBuffIcons;

    public void payConsequence(CharacterActions launcher, SceneObject target)
    {
        var read = effects[launcher.IsAvatar ? 1 : 0] ??= Read(launcher.IsAvatar);
        CharacterHitManager.Instance.Run(launcher, target, read.ConvertAll(static effect => effect.Twin()));
    }

    private List<ISpellIngredient> Read(bool asAvatar)
    {
        var read = new List<ISpellIngredient>();
        foreach (var part in mParts)
        {
            if (GetIngredient(part.effect, part.target, asAvatar, "", false, avoidAccRes: true) is not { } effect) continue;
            effect.configure(part.param, null);
            read.Add(effect);
        }
        return read;
    }
}
