using Stonewake.Engine.Recipes;

namespace Stonewake.Game.Presentation.Timelines;

/// <summary>
/// Reads the actions of a model from a text:
/// <code>
/// height 0.2
/// action ACTION_ATTACK ms 900
/// AEEffectAnimation from 0 for 1 with AnimSelected=attack CurveIndex=1
/// AEEffectHit from 0.5 for 0.05 with HitTriggerVisualDamage=true
/// </code>
/// An action stands for the game action of its own name unless "game" names another.
/// </summary>
public sealed class ActionsDataLoader : IAssetLoader
{
    private static readonly RecipeWords Words = new("ms game from for with shadow behaviour path bone", "muted beyond", named: "action decoration");

    public Type AssetType => typeof(ActionsData);

    public Asset? Load(AssetStore store, string path) => store.Folder.FileOf(path, ".txt") is { } file ? Read(File.ReadAllText(file), path) : null;

    public static ActionsData Read(string text, string path)
    {
        var data = new ActionsData();
        foreach (var line in RecipeLine.ReadAll(text, Words, path))
        {
            switch (line.Kind)
            {
                case "height":
                    data.m_fModelDefaultHeight = line.Parse(line.Name);
                    break;
                case "shadow":
                    (data.m_fModelShadowXScale, data.m_fModelShadowZScale) = (line.Parse(line.Names[0]), line.Parse(line.Names[^1]));
                    break;
                case "decoration":
                    data.m_kCharacterDecorations.Add(new DecorationData(line.Name, line.Word("behaviour", ""), line.Word("path", ""), line.Word("bone", ""), Parameters(line).ToJsonString()));
                    break;
                case "action":
                    var action = data.AddAction(line.Name);
                    action.m_strAssignedGameAction = line.Word("game", line.Name);
                    action.m_iNeutralActionTimeMS = line.Count("ms", CharacterAction.c_iNeutralActionTimeMSMin);
                    break;
                default:
                    if (data.m_kCharacterActions is not [.., var owner]) throw line.Error("this event belongs to no action");
                    owner.AddTimeLineEvent(new ActionEvent
                    {
                        m_strAEEffectName = line.Kind,
                        m_fStartingTime = line.Number("from", 0),
                        m_fDurationTime = line.Number("for", 0),
                        m_bMuted = line.Has("muted"),
                        m_bStretchEnabled = !line.Has("beyond"),
                        m_strAEEffectJSONData = Parameters(line).ToJsonString()
                    });
                    break;
            }
        }
        return data;
    }

    private static JsonObject Parameters(RecipeLine line)
    {
        var parameters = new JsonObject();
        foreach (var word in line.Words("with"))
            if (word.Split('=', 2) is [var key, var value]) parameters[key] = value;
        return parameters;
    }
}
