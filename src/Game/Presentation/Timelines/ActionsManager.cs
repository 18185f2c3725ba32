using System.Globalization;
using static Stonewake.Game.Presentation.Timelines.AEEventsController;

namespace Stonewake.Game.Presentation.Timelines;

/// <summary>Plays named actions on models, now or when their time comes, and foretells their hits.</summary>
public sealed partial class ActionsManager : Component
{
    /// <summary>A hit that an action will land. Without a target it is meant for all.</summary>
    public readonly record struct HitInfo(SceneObject? m_kTarget, bool m_bIsOnlyForIngredients, bool m_bTriggersVisualDamage);

    private sealed record CachedActionToPlay(
        SceneObject Model, AEEventsController Controller, CharacterAction Action, SceneObject[] Targets, string Parameters,
        bool IsCritical, float TimeScale, double Due, bool KillsOthers, bool OnlyIfNothingIsPlaying, bool ForcesOverlap);

    private readonly List<CachedActionToPlay> m_kCachedActionsToPlay = [];
    private readonly HashSet<(ActionsData?, string)> missing = [];

    public static ActionsManager SharedInstance => GameContext.SharedInstance.AddMainComponent<ActionsManager>();

    /// <param name="timeOffset">Milliseconds to wait.</param>
    /// <returns>The queued action, or none if the model can't play it.</returns>
    public CharacterAction? PlayAction(
        SceneObject? model, IReadOnlyList<SceneObject>? targets, string name, bool critical, float timeScale, float timeOffset,
        bool killAllPreviousActions = false, bool onlyIfNothingIsPlaying = false, bool forceOverlappedBehaviour = false,
        EEventsControllerType type = EEventsControllerType.EC_GAME_MAIN, string parameters = "{}")
    {
        var controller = ControllerOf(model, type);
        if (controller == null) return null;
        if (controller.GetActionByName(name) is not { } action)
        {
            if (missing.Add((controller.ActionsData, name))) World.Current.Log.Error($"{model!.Name} can't do {name}.");
            return null;
        }
        m_kCachedActionsToPlay.Add(new CachedActionToPlay(
            model!, controller, action, targets is null ? [] : [.. targets], parameters, critical, timeScale,
            controller.m_fCurrentActionsTime + timeOffset, killAllPreviousActions, onlyIfNothingIsPlaying, forceOverlappedBehaviour));
        PlayDue();
        return action;
    }

    public CharacterAction? GetActionByName(SceneObject? model, string name, EEventsControllerType type = EEventsControllerType.EC_GAME_MAIN)
    {
        var controller = ControllerOf(model, type);
        return controller == null ? null : controller.GetActionByName(name);
    }

    public AETimeLineAction? GetCurrentPlayingAction(SceneObject? model)
    {
        if (model == null) return null;
        var controller = model.GetBelow<AEEventsController>();
        return controller == null ? null : controller.GetCurrentPlayingAction();
    }

    /// <summary>The action waits, runs, or has hits on their way.</summary>
    public bool IsPlaying(SceneObject? model, string name)
    {
        var controller = ControllerOf(model, EEventsControllerType.EC_GAME_MAIN);
        return controller != null && controller.GetActionByName(name) is { } action
            && (controller.IsPlaying(action) || m_kCachedActionsToPlay.Exists(waiting => waiting.Controller == controller && waiting.Action == action));
    }

    public bool HasCachedActions(SceneObject? model) => model != null && m_kCachedActionsToPlay.Exists(waiting => waiting.Model == model);

    /// <summary>The hits of an action in the order in which they will land.</summary>
    public void GetActionHitInfo(SceneObject? model, IReadOnlyList<SceneObject> targets, string name, List<HitInfo> hits)
    {
        hits.Clear();
        if (GetActionByName(model, name) is not { } action) return;
        foreach (var pass in ActionPasses.Of(action, targets.Count))
            foreach (var happening in action.Hits)
                if (pass.from <= happening.m_fStartingTime && happening.m_fStartingTime < pass.to)
                    hits.Add(new HitInfo(pass.target is { } index ? targets[index] : null, happening.Hit.OnlyIngredients, happening.Hit.ShowsDamage));
    }

    /// <summary>Keeps each event at its moment when the author changes the length of an action. What then lies beyond its end is not played.</summary>
    public static void StretchActionEvents(IEnumerable<ActionEvent> events, int currentTime, int newTime)
    {
        const float Tolerance = 0.01f;
        var factor = (float)currentTime / newTime;
        foreach (var happening in events)
        {
            happening.m_fStartingTime *= factor;
            happening.m_fDurationTime *= factor;
            var end = happening.m_fStartingTime + happening.m_fDurationTime;
            happening.m_bStretchEnabled = end < 1 + Tolerance;
            if (end > 1 && happening.m_bStretchEnabled) happening.m_fDurationTime = 1 - happening.m_fStartingTime;
            if (happening.m_strAEEffectName != AEEffectRepeater.Name) continue;
            var parameters = happening.Parameters;
            foreach (var key in (ReadOnlySpan<string>)["RepeatLPos", "RepeatRPos"])
                parameters[key] = Math.Min((float)parameters.Number(key) * factor, happening.m_fStartingTime + happening.m_fDurationTime)
                    .ToString(CultureInfo.InvariantCulture);
            happening.m_strAEEffectJSONData = parameters.ToJsonString();
        }
    }

    protected override void OnFrame() => PlayDue();

    /// <summary>The newest first.</summary>
    private void PlayDue()
    {
        for (var i = m_kCachedActionsToPlay.Count - 1; i >= 0; i--)
        {
            // Playing one may play others.
            if (i >= m_kCachedActionsToPlay.Count) continue;
            var next = m_kCachedActionsToPlay[i];
            if (next.Controller.Exists())
            {
                if (next.Controller.m_fCurrentActionsTime < next.Due) continue;
                if (next.OnlyIfNothingIsPlaying && next.Controller.GetCurrentPlayingAction() is not null) continue;
            }
            m_kCachedActionsToPlay.RemoveAt(i);
            if (next.Controller.Exists()) Play(next);
        }
    }

    private static void Play(CachedActionToPlay next)
    {
        var controller = next.Controller;
        if (next.KillsOthers) controller.ClearActions();
        var canOverlap = controller.Type is EEventsControllerType.EC_GAME_MAIN or EEventsControllerType.EC_EDITOR;
        var overlapped = canOverlap && (next.ForcesOverlap || controller.GetCurrentPlayingAction() is not null);
        controller.AddAction(next.Action, next.Targets, next.Parameters, next.IsCritical, next.TimeScale, overlapped);
    }

    private static AEEventsController? ControllerOf(SceneObject? model, EEventsControllerType type)
    {
        if (model == null) return null;
        for (var i = 0; i < model.Components.Count; i++)
            if (model.Components[i] is AEEventsController controller && controller.Type == type) return controller;
        return model.GetAllBelow<AEEventsController>().Find(controller => controller.Type == type);
    }
}
