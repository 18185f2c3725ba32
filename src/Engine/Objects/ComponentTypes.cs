using System.Reflection;

namespace Stonewake.Engine.Objects;

/// <summary>Finds component types by their class name, for templates and for code that names them as text.</summary>
public static class ComponentTypes
{
    private static readonly Lock Gate = new();
    private static readonly Dictionary<string, Type> ByName = [];
    private static int assembliesSeen;

    /// <summary>The runtime loads a part of the program only when its code is needed, which may be after the first template.</summary>
    static ComponentTypes()
    {
        foreach (var part in Assembly.GetEntryAssembly()?.GetReferencedAssemblies() ?? [])
            if (File.Exists(Path.Combine(AppContext.BaseDirectory, part.Name + ".dll"))) Assembly.Load(part);
    }

    public static Type? Find(string name)
    {
        lock (Gate)
        {
            var assemblies = AppDomain.CurrentDomain.GetAssemblies();
            for (; assembliesSeen < assemblies.Length; assembliesSeen++)
            {
                // Nothing outside this system derives from its components.
                if (assemblies[assembliesSeen].GetReferencedAssemblies().Any(a => a.Name == "Engine")
                    || assemblies[assembliesSeen] == typeof(Component).Assembly)
                    Add(assemblies[assembliesSeen]);
            }
            return ByName.GetValueOrDefault(name);
        }
    }

    private static void Add(Assembly assembly)
    {
        foreach (var type in assembly.GetTypes())
            if (!type.IsAbstract && !type.IsGenericTypeDefinition && type.IsSubclassOf(typeof(Component))) ByName.TryAdd(type.Name, type);
    }
}
