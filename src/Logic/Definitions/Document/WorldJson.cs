using System.Reflection;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;
using System.Text.RegularExpressions;

namespace Ostrel.Logic.Definitions.Document;

/// <summary>Reads the records of the world: members in any letter case, unknown ones skipped, enumerations by name or number.</summary>
internal static partial class WorldJson
{
    private static readonly JsonSerializerOptions Options = new()
    {
        PropertyNameCaseInsensitive = true,
        TypeInfoResolver = new Records(),
        Converters =
        {
            new JsonStringEnumConverter(), new CustomIntConverter(), new CustomByteConverter(), new NumberConverter(), new FlagConverter(), new TextConverter(),
        },
    };

    public static T Read<T>(string text) where T : class
    {
        try
        {
            return JsonSerializer.Deserialize<T>(text, Options) ?? throw new WorldDocumentException("The document is null.");
        }
        catch (JsonException e)
        {
            throw new WorldDocumentException(Describe(e), e);
        }
    }

    /// <summary>A path such as $.Minions.Knight1.Stars becomes the table, the row and the member.</summary>
    private static string Describe(JsonException e)
    {
        var reason = e.Message.Split(" Path: ")[0];
        var steps = PathStep().Matches(e.Path ?? "").Select(m => m.Groups.Values.Skip(1).First(g => g.Success).Value).ToList();
        var place = steps switch
        {
            [] => $"The document, line {e.LineNumber + 1}",
            [var table] => $"Table {table}",
            [var table, var row] => $"Table {table}, row {row}",
            [var table, var row, .. var member] => $"Table {table}, row {row}, member {string.Join('.', member)}",
        };
        return $"{place}: {reason}";
    }

    [GeneratedRegex(@"\['(.*?)'\]|\[(\d+)\]|\.([^.\[]+)")]
    private static partial Regex PathStep();

    /// <summary>
    /// Writes members straight into their fields. The reader's own way compiles two methods for each of the five hundred
    /// members, and the player would wait for that at every start.
    /// </summary>
    private sealed class Records : IJsonTypeInfoResolver
    {
        public JsonTypeInfo? GetTypeInfo(Type type, JsonSerializerOptions options)
        {
            var record = JsonTypeInfo.CreateJsonTypeInfo(type, options);
            if (record.Kind == JsonTypeInfoKind.None) return record;
            record.CreateObject = () => Activator.CreateInstance(type)!;
            if (record.Kind != JsonTypeInfoKind.Object) return record;
            foreach (var property in type.GetProperties())
            {
                if (property.DeclaringType!.GetField($"<{property.Name}>k__BackingField", BindingFlags.Instance | BindingFlags.NonPublic) is not { } field) continue;
                if (property.IsDefined(typeof(JsonIgnoreAttribute))) continue;
                var member = record.CreateJsonPropertyInfo(property.PropertyType, property.Name);
                member.Set = field.SetValue;
                record.Properties.Add(member);
            }
            return record;
        }
    }
}
