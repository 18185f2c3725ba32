using System.Reflection;

namespace Stonewake.Game.Core;

/// <summary>Finds the methods that carry a mark, in whichever feature they stand: static ones of static classes.</summary>
internal static class Marked
{
    public static IEnumerable<(TMark Mark, TCall Call)> Methods<TMark, TCall>() where TMark : Attribute where TCall : Delegate =>
        from type in typeof(Marked).Assembly.GetTypes()
        where type is { IsAbstract: true, IsSealed: true }
        from method in type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
        from mark in method.GetCustomAttributes<TMark>()
        select (mark, method.CreateDelegate<TCall>());
}
