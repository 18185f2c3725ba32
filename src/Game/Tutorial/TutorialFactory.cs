using System.Collections.Frozen;
using System.Globalization;
using System.Reflection;

namespace Stonewake.Game.Tutorial;

/// <summary>Makes what the lessons name, and what they show.</summary>
public static class TutorialFactory
{
    private const string Prefabs = "UI/Prefabs/Tutorial/";

    private static readonly FrozenDictionary<string, ConstructorInfo> Conditions = Kinds(typeof(TutorialCondition)), Actions = Kinds(typeof(TutorialAction));
    private static readonly PerWorld<SceneObject?> messageObject = new(), elementDiagram = new(), skipAllButton = new();
    private static readonly PerWorld<bool?> maySkip = new();

    public static IReadOnlyList<string> ConditionNames => Conditions.Keys;
    public static IReadOnlyList<string> ActionNames => Actions.Keys;

    public static bool IsMessageObjectCreated => messageObject.Value.Exists();
    internal static bool IsDiagramShown => elementDiagram.Value.Exists();

    /// <summary>Carries the dialog, until that is over. In a battle it leaves the fighters in sight.</summary>
    public static SceneObject MessageObject
    {
        get
        {
            if (messageObject.Value.Exists(out var known)) return known;
            var made = Keep(messageObject, TutorialDialog.IsInBattle ? "TutorialDialogBattle" : "TutorialDialog");
            if (made.FindChild("Container").Exists(out var container)) ScreenResolutionManager.SharedInstance.SetCustomContainerSize(container.Node as RectNode, avoidHeight: false);
            return made;
        }
    }

    /// <summary>Shows who is stronger than whom.</summary>
    public static SceneObject ElementDiagram
    {
        get
        {
            if (elementDiagram.Value.Exists(out var known)) return known;
            var made = Keep(elementDiagram, "TutorialElementalCounter");
            if (made.FindBelow("DarkLight").Exists(out var darkAndLight))
                UIUtils.setAlpha(darkAndLight,
                    CreatureConfigurationsManager.Instance.isElementValid("dark") || CreatureConfigurationsManager.Instance.isElementValid("light") ? 1 : 0);
            return made;
        }
    }

    /// <summary>It would lie over the window that somebody opens meanwhile.</summary>
    internal static void SetDiagramSeen(bool seen)
    {
        if (elementDiagram.Value.Exists(out var diagram) && diagram.ActiveSelf != seen) diagram.SetActive(seen);
    }

    /// <summary>The button that leaves out the first lessons, if the server allows that. It lies over everything else.</summary>
    /// <param name="create">Otherwise it goes.</param>
    public static SceneObject? GetTutorialButtonSkipAll(bool create)
    {
        var button = skipAllButton.Value;
        if (ServerManager.SharedInstance.GetServerAuthBConfig().At("config") is { } config) maySkip.Value ??= config.Flag("skipTutorialEnabled");
        if (create && maySkip.Value == true)
        {
            if (!button.Exists()) button = skipAllButton.Value = Show("TutorialButtonSkipAll");
            if (button.Node.SiblingIndex < button.Node.Parent!.Children.Count - 1) button.Node.SiblingIndex = int.MaxValue;
        }
        else if (button.Exists())
        {
            UIManager.Instance.removeElementFromLayer(button);
            button.DestroyNow();
        }
        return button.Exists() ? button : null;
    }

    /// <summary>None for an unknown keyword.</summary>
    /// <exception cref="FormatException">The parameters are none of its.</exception>
    public static TutorialCondition? GetCondition(string name, string parameters) => Make<TutorialCondition>(Conditions, name, parameters);

    /// <inheritdoc cref="GetCondition"/>
    public static TutorialAction? GetAction(string name, string parameters) => Make<TutorialAction>(Actions, name, parameters);

    /// <summary>A sign on the layer of the lessons, already moving.</summary>
    internal static SceneObject Show(string prefab)
    {
        var made = Create(prefab);
        UIManager.Instance.addElementToLayer(made, UIManager.eUILayer.E_TUTORIAL_UI, keepTransform: false);
        UIUtils.uiTrigger("", made);
        return made;
    }

    private static SceneObject Keep(PerWorld<SceneObject?> place, string prefab) => place.Value.Exists(out var known) ? known : place.Value = Create(prefab);

    private static SceneObject Create(string prefab) => World.Current.Assets.Load<ObjectTemplate>(Prefabs + prefab)!.Create();

    private static T? Make<T>(FrozenDictionary<string, ConstructorInfo> kinds, string name, string text) where T : class =>
        kinds.TryGetValue(name, out var kind)
            ? (T)kind.Invoke(BindingFlags.DoNotWrapExceptions, null,
                [.. kind.GetParameters().Select(parameter => Convert.ChangeType(text, parameter.ParameterType, CultureInfo.InvariantCulture))],
                CultureInfo.InvariantCulture)
            : null;

    /// <summary>Each class holds its keyword in NAME.</summary>
    private static FrozenDictionary<string, ConstructorInfo> Kinds(Type root) => root.Assembly.GetTypes().Where(type => !type.IsAbstract
        && type.IsSubclassOf(root))
        .ToFrozenDictionary(static type => (string)type.GetField("NAME")!.GetRawConstantValue()!, static type => type.GetConstructors()[0]);
}
