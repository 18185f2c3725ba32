namespace Stonewake.Game.Presentation.Timelines;

/// <summary>The named actions of one model, and how it stands.</summary>
public class ActionsData : Asset
{
    /// <summary>The files that it was read from, its own first.</summary>
    public List<string> Files { get; } = [];

    /// <summary>How high above the ground the model stands.</summary>
    public float m_fModelDefaultHeight { get; set; }
    public float m_fModelShadowXScale { get; set; } = 1;
    public float m_fModelShadowZScale { get; set; } = 1;
    public List<DecorationData> m_kCharacterDecorations { get; } = [];
    public List<CharacterAction> m_kCharacterActions { get; } = [];

    public virtual CharacterAction? GetActionByName(string name)
    {
        foreach (var action in m_kCharacterActions)
            if (action.m_strActionName == name) return action;
        return null;
    }

    /// <summary>None if no action stands for that game action.</summary>
    public List<CharacterAction>? GetActionsByAssignedAction(string gameAction) =>
        m_kCharacterActions.FindAll(action => action.m_strAssignedGameAction == gameAction) is { Count: > 0 } found ? found : null;

    public CharacterAction AddAction(string name) => AddAction(new CharacterAction(name));

    public CharacterAction AddAction(CharacterAction action)
    {
        m_kCharacterActions.Add(action);
        return action;
    }

    public void AddActionAt(CharacterAction action, int index) => m_kCharacterActions.Insert(index, action);

    public void DeleteAction(string name)
    {
        if (GetActionByName(name) is { } action) m_kCharacterActions.Remove(action);
    }
}

/// <summary>Something that a model carries, such as a flame in its hand.</summary>
public sealed record DecorationData(
    string m_strDecorationVisualsName, string m_strDecorationBehaviour, string m_strDecorationPath,
    string m_strDecorationBoneAttached, string m_strDecorationJSONData);
