using System.Globalization;

namespace Stonewake.Game.Audio;

/// <summary>A bar at which a song may move to another layer or to the next song. Bar 0 is its end.</summary>
public sealed record Transition(int barToExecute, Transition.eTransitionType transitionType, Transition.eFadeType fadeType)
{
    public enum eTransitionType { VERTICAL_AND_HORIZONTAL, VERTICAL, HORIZONTAL }

    /// <summary>How long before the bar layers begin to fade.</summary>
    public enum eFadeType { NONE, ONE_BEAT, TWO_BEATS, THREE_BEATS, ONE_BAR }

    /// <summary>Reads {"Song": {"8": {"t": "VERTICAL", "f": "ONE_BAR"}, "h": "Next song"}}.</summary>
    public static void Read(string text, List<MusicGroup> groups, Action<MusicGroup> onTransitionToNextGroup)
    {
        if (text.Length == 0 || JsonNode.Parse(text) is not JsonObject tables) return;
        foreach (var group in groups)
        {
            group.transitions.Clear();
            if (tables[group.ID] is not JsonObject table) continue;
            foreach (var (key, value) in table)
            {
                if (int.TryParse(key, CultureInfo.InvariantCulture, out var bar))
                    group.transitions[bar] = new(bar, Enum.Parse<eTransitionType>((string)value!["t"]!), Enum.Parse<eFadeType>((string)value["f"]!));
                else if (key == "h")
                    (group.horizontalSequencePart, group.onTransitionToNextGroup) = (groups.FindLast(other => other.ID == (string?)value),
                        onTransitionToNextGroup);
            }
        }
    }
}
