using System.Globalization;

namespace Ostrel.Frame.Core;

/// <summary>Small operations on transforms, texts and lists that screens and visuals share.</summary>
public static class Extensions
{
    public static void SetScaleX(this Transform transform, float x) => transform.LocalScale = transform.LocalScale with { X = x };

    public static void SetScaleY(this Transform transform, float y) => transform.LocalScale = transform.LocalScale with { Y = y };

    public static void SetScaleZ(this Transform transform, float z) => transform.LocalScale = transform.LocalScale with { Z = z };

    public static void SetLocalPositionX(this Transform transform, float x) => transform.LocalPosition = transform.LocalPosition with { X = x };

    public static void SetLocalPositionY(this Transform transform, float y) => transform.LocalPosition = transform.LocalPosition with { Y = y };

    public static void SetLocalPositionZ(this Transform transform, float z) => transform.LocalPosition = transform.LocalPosition with { Z = z };

    public static void SetPositionX(this Transform transform, float x) => transform.Position = transform.Position with { X = x };

    public static void SetPositionY(this Transform transform, float y) => transform.Position = transform.Position with { Y = y };

    public static void SetPositionZ(this Transform transform, float z) => transform.Position = transform.Position with { Z = z };

    public static void ResetLocalEulersAngles(this Transform transform) => transform.LocalRotation = 0;

    public static void SetParentAndReset(this Transform transform, Transform? parent)
    {
        transform.Object.SetParent(parent?.Object, keepWorldPlace: false);
        transform.LocalScale = Vector3.One;
        transform.ResetLocalEulersAngles();
        transform.LocalPosition = Vector3.Zero;
    }

    /// <summary>Destroys every direct child; they are counted until the end of the frame.</summary>
    public static void Clear(this Transform transform)
    {
        foreach (var child in transform.Object.Children) child.Destroy();
    }

    /// <summary>The same, at once.</summary>
    public static void ClearNow(this Transform transform)
    {
        foreach (var child in transform.Object.Children.ToArray()) child.DestroyNow();
    }

    /// <summary>Lets a bar reach so far from its left edge: 1 is all of its room.</summary>
    public static void FillTo(this RectTransform bar, float part) => bar.AnchorMax = bar.AnchorMax with { X = Math.Clamp(part, 0, 1) };

    /// <summary>A direct child by name, or a descendant by its path "a/b/c".</summary>
    public static Transform? FindChild(this Transform transform, string name) => transform.Object.Child(name)?.Transform;

    /// <summary>"/Root/Child/Leaf".</summary>
    public static string GetPath(this Transform transform) => $"/{transform.Object.Path}";

    /// <summary>The path without its root: "/Child/Leaf". A root keeps its own.</summary>
    public static string GetTransformPathExceptRoot(this Transform transform)
    {
        var path = transform.GetPath();
        var second = path.IndexOf('/', 1);
        return second < 0 ? path : path[second..];
    }

    /// <summary>The topmost ancestor; a root is its own.</summary>
    public static Transform GetSuperParent(this Transform transform)
    {
        while (transform.Parent is { } parent) transform = parent;
        return transform;
    }

    public static Vector3 ToVector3(this Vector2 vector) => new(vector, 0);

    /// <summary>What follows the last separator.</summary>
    public static string GetFilename(this string path, string? separator = null)
    {
        separator ??= "/";
        var at = path.LastIndexOf(separator, StringComparison.Ordinal);
        return at < 0 ? path : path[(at + separator.Length)..];
    }

    public static string RemoveExtension(this string path) => path[..path.LastIndexOf('.')];

    public static string RemoveDigits(this string text) => string.Concat(text.Where(static letter => !char.IsAsciiDigit(letter)));

    /// <summary>Joins path parts with exactly one "/" at each seam.</summary>
    public static string Combine(params string?[] parts)
    {
        var path = parts[0] ?? "";
        foreach (var part in parts.AsSpan(1)) path = $"{path.TrimEnd('/')}/{part?.TrimStart('/')}";
        return path;
    }

    /// <summary>12 of "slot[12]".</summary>
    public static int GetIndexInBracket(this string text)
    {
        var (open, close) = (text.LastIndexOf('['), text.LastIndexOf(']'));
        return open >= 0 && close > open
            ? int.Parse(text.AsSpan(open + 1, close - open - 1), CultureInfo.InvariantCulture)
            : throw new FormatException($"\"{text}\" has no number in brackets");
    }

    /// <summary>An absent item leaves nothing between its delimiters.</summary>
    public static string JoinToString<T>(this IEnumerable<T> list, string delimiter) => string.Join(delimiter, list);

    public static T Random<T>(this IReadOnlyList<T> list) => list[System.Random.Shared.Next(list.Count)];

    public static void Shuffle<T>(this IList<T> list)
    {
        for (var left = list.Count; left > 1;)
        {
            var other = System.Random.Shared.Next(left--);
            (list[left], list[other]) = (list[other], list[left]);
        }
    }

    /// <summary>A new list with the first of each equal elements, in order.</summary>
    public static TList RemoveDuplicates<TList, T>(this TList list) where TList : IList<T>, new()
    {
        var unique = new TList();
        foreach (var item in list)
        {
            if (!unique.Contains(item)) unique.Add(item);
        }

        return unique;
    }

    /// <summary>Blanks every later duplicate; the length stays.</summary>
    public static void RemoveDuplicity<T>(this IList<T?> list)
    {
        for (var i = 0; i < list.Count; i++)
        {
            if (list[i] is not { } item) continue;
            for (var j = i + 1; j < list.Count; j++)
            {
                if (item.Equals(list[j])) list[j] = default;
            }
        }
    }

    /// <summary>Each value that at least two of the lists hold.</summary>
    public static List<T> SharedValues<T>(this IReadOnlyList<IReadOnlyList<T>> lists)
    {
        var shared = new List<T>();
        for (var i = 0; i < lists.Count; i++)
        {
            for (var j = i + 1; j < lists.Count; j++)
            {
                shared.AddRange(lists[i].Intersect(lists[j]));
            }
        }

        return [.. shared.Distinct()];
    }

    public static T ToEnum<T>(this string text) where T : struct, Enum => Enum.Parse<T>(text);
}
