using System.Globalization;

namespace Ostrel.Logic.Core;

/// <summary>A number that memory scanners do not find by its value.</summary>
public sealed class HiddenInt
{
    private string value = "0";

    public int Get() => int.Parse(value, CultureInfo.InvariantCulture);

    public void Set(int number) => value = number.ToString(CultureInfo.InvariantCulture);
}

/// <summary>Like <see cref="HiddenInt"/>, to 7 significant digits.</summary>
public sealed class HiddenFloat
{
    private string value = "0.0";

    public float Get() => float.Parse(value, CultureInfo.InvariantCulture);

    public void Set(float number) => value = number.ToString("G7", CultureInfo.InvariantCulture);
}
