using System.Globalization;
using System.Reflection;

namespace Ostrel.Engine.Animation;

/// <summary>Public properties by name, for whoever writes that name in a file. One that is not there is an error.</summary>
internal static class Reflection
{
    public static T GetValue<T>(object thing, string property) => (T)Convert.ChangeType(Find(thing, property).GetValue(thing)!, typeof(T), CultureInfo.InvariantCulture);

    public static void SetValue(object thing, string property, object value)
    {
        var found = Find(thing, property);
        found.SetValue(thing, Convert.ChangeType(value, found.PropertyType, CultureInfo.InvariantCulture));
    }

    private static PropertyInfo Find(object thing, string property) =>
        thing.GetType().GetProperty(property) ?? throw new MissingMemberException(thing.GetType().Name, property);
}
