/// <summary>
/// Shows one place of the game to whoever works on it, with a player who has something of everything.
///     screen NAME [PARAMETERS]          opens it
///     picture FILE NAME [PARAMETERS]    draws it into a file and ends
/// The name is that of a template, like "ScreenMap" or "PopupInbox", or of a state of the flow, like "E_MAP", to which the player goes
/// from the town, which is "E_CITY_BUILDING".
/// </summary>
public sealed class OnePlace : Component
{
    /// <summary>Seconds until everything has moved to its place, and until nobody waits any longer for what is still being painted.</summary>
    private const double TimeToSettle = 4, Longest = 120;

    private double? shownAt;
    private bool isDrawn;

    public sealed record Wish(string Name, string Parameters, string? PictureFile);

    public Wish Wanted { get; set; } = null!;

    /// <summary>Nothing on the screen is still being painted.</summary>
    public Func<bool> IsPainted { get; set; } = null!;

    /// <summary>None if the program was started for something else.</summary>
    public static Wish? Read(string[] arguments) => arguments switch
    {
        ["screen", var name, .. var parameters] => new(name, string.Join(' ', parameters), null),
        ["picture", var file, var name, .. var parameters] => new(name, string.Join(' ', parameters), Path.GetFullPath(file)),
        _ => null,
    };

    protected override void OnCreated()
    {
        PersistenceManager.Instance.AcceptedLegal = true;
        LaunchSettings.Current.GreetsPlayer = false;
    }

    protected override void OnFrame()
    {
        var now = World.Current.Clock.RealTime;
        if (shownAt is null && ManagerGameFlow.getThis().CurrentState == ManagerGameFlow.eGameState.E_CITY_BUILDING
            && ManagerLogin.getThis().Finished && !ScreenManager.Instance.exists("Splash"))
        {
            shownAt = now;
            if (Open()) return;
            World.Current.Log.Error($"There is no {Wanted.Name} to show.");
            Environment.ExitCode = 1;
            World.Current.Window.Close();
        }
        if (Wanted.PictureFile is null || isDrawn || !(now > shownAt + TimeToSettle)) return;
        var isComplete = IsPainted() && !World.Current.Assets.IsLoading;
        if (!isComplete && now < shownAt + Longest) return;
        if (!isComplete) World.Current.Log.Warning("Something is missing in the picture: it was not painted in time.");
        isDrawn = true;
        Run(Draw(Wanted.PictureFile));
    }

    private bool Open()
    {
        var (name, parameters) = (Wanted.Name, Wanted.Parameters);
        if (Enum.TryParse<ManagerGameFlow.eGameState>(name, out var state))
            return state == ManagerGameFlow.getThis().CurrentState
                || ManagerGameFlow.getThis().changeState(state, null, parameters.Split(',', StringSplitOptions.RemoveEmptyEntries));
        if (name.StartsWith("Popup", StringComparison.Ordinal))
            return PopupManager.Instance.enqueue(name["Popup".Length..], name["Popup".Length..], parameters, UIManager.eUILayer.E_NORMAL_UI).Exists();
        if (!name.StartsWith("Screen", StringComparison.Ordinal)) return false;
        ScreenManager.Instance.closeAll();
        return ScreenManager.Instance.enqueue(name["Screen".Length..], parameters, UIManager.eUILayer.E_NORMAL_UI).Exists();
    }

    private static IEnumerator<Stonewake.Engine.Time.Wait?> Draw(string file)
    {
        yield return Stonewake.Engine.Time.Wait.EndOfFrame;
        File.WriteAllBytes(file, PngFile.Write(World.Current.Service<GraphicsDevice>().Backend!.Read(null)!));
        World.Current.Window.Close();
    }
}
