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
        if (text.Length == 0) return;
        if (JsonReading.Parse(text) is not JsonObject tables)
        {
            World.Current.Log.Error($"No song changes: its transitions cannot be read: {text}");
            return;
        }
        foreach (var group in groups)
        {
            group.transitions.Clear();
            if (tables[group.ID] is not JsonObject table) continue;
            foreach (var (key, value) in table)
            {
                if (int.TryParse(key, CultureInfo.InvariantCulture, out var bar))
                {
                    if (!Enum.TryParse<eTransitionType>(value.Text("t"), out var type) || !Enum.TryParse<eFadeType>(value.Text("f"), out var fade))
                    {
                        World.Current.Log.Error($"{group.ID}, bar {bar}: {value?.ToJsonString()} is no transition, and the rest of them is left out.");
                        return;
                    }
                    group.transitions[bar] = new(bar, type, fade);
                }
                else if (key == "h")
                    (group.horizontalSequencePart, group.onTransitionToNextGroup) = (groups.FindLast(other => other.ID == (string?)value),
                        onTransitionToNextGroup);
            }
        }
    }
}
