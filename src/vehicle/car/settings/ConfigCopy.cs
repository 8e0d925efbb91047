using Tovan.Engine;
using Tovan.Engine.Motion;

namespace Tovan.Vantorra.Car;

/// <summary>Copies the settings of one record into another of its kind.</summary>
internal static class ConfigCopy
{
    /// <summary>Curves and lists of numbers become the record's own, shared assets stay shared.</summary>
    public static void Into<T>(T target, T source) where T : class
    {
        foreach (ContentMember member in ContentMember.Of(typeof(T)))
        {
            object? value = member.Get(source);
            member.Set(target, value switch
            {
                Curve curve => curve.Copy(),
                List<float> numbers => new List<float>(numbers),
                _ => value,
            });
        }
    }
}
