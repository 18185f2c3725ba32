namespace Stonewake.Engine.Objects;

/// <summary>Finds component types by their class name, for templates and for code that names them as text.</summary>
public static class ComponentTypes
{
    private static readonly Lock Gate = new();
    private static readonly Dictionary<string, Type> ByName = [];
    private static int assembliesSeen;

    public static Type? Find(string name)
    {
        lock (Gate)
        {
            var assemblies = AppDomain.CurrentDomain.GetAssemblies();
            for (; assembliesSeen < assemblies.Length; assembliesSeen++)
            {
                // Nothing outside this system derives from its components.
                if (assemblies[assembliesSeen].GetReferencedAssemblies().Any(a => a.Name == "Engine") || assemblies[assembliesSeen] == typeof(Component).Assembly)
                    Add(assemblies[assembliesSeen]);
            }
            return ByName.GetValueOrDefault(name);
        }
    }

    private static void Add(System.Reflection.Assembly assembly)
    {
        foreach (var type in assembly.GetTypes())
            if (!type.IsAbstract && !type.IsGenericTypeDefinition && type.IsSubclassOf(typeof(Component))) ByName.TryAdd(type.Name, type);
    }
}
