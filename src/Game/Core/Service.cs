using System.Reflection;

namespace Stonewake.Game.Core;

/// <summary>Gives an interface of one part of the game to another part that does not know who stands behind it.</summary>
public static class Service
{
    private static readonly PerWorld<Dictionary<Type, BindingContext>> bindings = new(static () => []);

    /// <summary>Begins a new binding, in the place of an earlier one.</summary>
    public static BindingContext Bind<T>() where T : class => bindings.Value[typeof(T)] = new BindingContext(typeof(T));

    public static void Unbind<T>() where T : class
    {
        if (!bindings.Value.Remove(typeof(T))) World.Current.Log.Warning($"Attempting to unbind a non-existing binding: {typeof(T)}");
    }

    public static void ResetBindings() => bindings.Value.Clear();

    /// <summary>Null, and a line in the log, if nothing usable is bound.</summary>
    public static T? Get<T>() where T : class
    {
        if (bindings.Value.TryGetValue(typeof(T), out var binding)) return binding.Fetch() as T;
        World.Current.Log.Warning($"No service found for type: {typeof(T)}");
        return null;
    }

    /// <summary>How one interface is served. Every call returns the binding again, or null if the service does not fit.</summary>
    public sealed class BindingContext(Type reference)
    {
        /// <summary>What a service throws reaches whoever asked for it.</summary>
        private const BindingFlags Unwrapped = BindingFlags.DoNotWrapExceptions;

        private Func<object?>? make;
        private object?[] parameters = [];
        private bool isSingleton;
        private object? made;

        public BindingContext? To<TClass>() where TClass : class => Use(typeof(TClass), () => New(typeof(TClass)));
        public BindingContext? ToConstant(object instance) => Use(instance.GetType(), () => instance);

        /// <summary>A factory, which gets the parameters.</summary>
        public BindingContext? ToMethod(Delegate factory) =>
            Use(factory.Method.ReturnType, () => Accepts(factory.Method) ? factory.Method.Invoke(factory.Target, Unwrapped, null, parameters, null) : null);

        /// <summary>The first service that is made is kept.</summary>
        public BindingContext AsSingleton()
        {
            isSingleton = true;
            return this;
        }

        public BindingContext WithParams(params object?[] values)
        {
            parameters = values;
            return this;
        }

        internal object? Fetch()
        {
            if (isSingleton && made is not null) return made;
            if (make is null) World.Current.Log.Warning($"Could not initialize service for binding: {reference}");
            return made = make?.Invoke();
        }

        private BindingContext? Use(Type type, Func<object?> factory)
        {
            if (!reference.IsAssignableFrom(type))
            {
                World.Current.Log.Warning($"The binding provided {type} is not compatible with type: {reference}");
                return null;
            }
            make = factory;
            return this;
        }

        /// <summary>With the first constructor that takes the parameters.</summary>
        private object? New(Type type)
        {
            var constructor = Array.Find(type.GetConstructors(), Accepts);
            if (constructor is null) World.Current.Log.Warning($"Public constructor not found for type: {type}");
            return constructor?.Invoke(Unwrapped, null, parameters, null);
        }

        private bool Accepts(MethodBase method) =>
            method.GetParameters() is var wanted && wanted.Length == parameters.Length
                && wanted.Zip(parameters).All(static pair => pair.First.ParameterType.IsInstanceOfType(pair.Second));
    }
}
