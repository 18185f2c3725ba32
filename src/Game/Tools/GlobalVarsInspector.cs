/*
 * Keeps pairs of a name and a function, and calls the function only when its line is rendered, so
 * the text follows the running game.
 */
using System.Globalization;

namespace Stonewake.Game.Tools;

/// <summary>Values of the running game by name, for the screen of messages.</summary>
public sealed class GlobalVarsInspector
{
    public sealed record TContainer(string Name, Func<object> Value)
    {
        /// <summary>
        /// Dates and numbers are written with the invariant culture, so the text doesn't change
        /// with the machine's language.
        /// </summary>
        public string render() => Name + ": " + Value() switch
        {
            DateTime time => time.ToString("dd-MM-yyyy---HH-mm-ss", CultureInfo.InvariantCulture),
            var value => Convert.ToString(value, CultureInfo.InvariantCulture),
        };
    }

    private readonly List<TContainer> mContainers = [];

    public GlobalVarsInspector()
    {
        add("Game state", static () => ManagerGameFlow.getThis().CurrentState);
        add("Can dim", static () => ManagerGameFlow.CanDim);
        add("Server time", static () => TimeUtils.NowServer);
    }

    public static GlobalVarsInspector Instance => SingletonManager.Get<GlobalVarsInspector>();

    public IReadOnlyList<TContainer> Containers => mContainers;

    /// <summary>
    /// Names are not compared, so adding one twice gives two entries.
    /// </summary>
    public void add(string name, Func<object> value) => mContainers.Add(new(name, value));
}
