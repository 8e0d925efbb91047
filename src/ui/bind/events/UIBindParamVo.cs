/*
 * Carries loosely typed arguments in a reusable box. The static Get fills a box from the pool and
 * Put gives it back, after which the caller must not use it, as it may already serve someone else.
 * The generic Get reads one element and reports how that went.
 */
using System.Collections;
using System.Diagnostics.CodeAnalysis;
using QaviFramework;

namespace QaviBind;

/// <summary>A pooled box for one value or a list of values, read by place and type.</summary>
public sealed class UIBindParamVo
{
    private static readonly QaviFramework.ObjectPool<UIBindParamVo> g_CacheParam = new(null, static box => box.Reset());

    private object? m_Data;

    public UIBindParamVo()
    {
    }

    public UIBindParamVo(object? data) => m_Data = data;

    public static UIBindParamVo Get(object? data)
    {
        UIBindParamVo box = g_CacheParam.Get();
        box.m_Data = data;
        return box;
    }

    public static void Put(UIBindParamVo? box)
    {
        if (box is not null)
        {
            g_CacheParam.Release(box);
        }
    }

    /// <summary>
    /// Drops the status, so a failed read looks the same as a stored value equal to defaultValue.
    /// </summary>
    public T Get<T>(int index = 0, T defaultValue = default!)
    {
        Get(out T? result, index, defaultValue);
        return result!;
    }

    /// <summary>A text is read as a number where one is asked for; numbers of another type are not converted.</summary>
    public ParamGetResult Get<T>([MaybeNull] out T result, int index = 0, T defaultValue = default!)
    {
        // Set first, so that every failure below leaves the default in result.
        result = defaultValue;
        if (m_Data is null)
        {
            return ParamGetResult.DataIsNull;
        }

        if (index < 0)
        {
            return ParamGetResult.IndexIsLess;
        }

        // Anything that is not an IList counts as one element. A string is not one, so "abc" has
        // only index 0.
        if (index >= (m_Data is IList all ? all.Count : 1))
        {
            return ParamGetResult.IndexIsOut;
        }

        object? element = m_Data is IList list ? list[index] : m_Data;
        // The text "12" read as int gives 12.
        if (element is string text && typeof(T).IsNumericType())
        {
            if (!StrConv.ToNumber(text, out T? number))
            {
                return ParamGetResult.ParseErr;
            }

            result = number;
            return ParamGetResult.Success;
        }

        // Boxed values must match exactly: an int 12 read as long ends in ParseErr.
        if (element is T fitting)
        {
            result = fitting;
            return ParamGetResult.Success;
        }

        // A null element inside a list is a valid null for reference and nullable types, and
        // replaces the default; for int it is a ParseErr.
        if (element is not null || default(T) is not null)
        {
            return ParamGetResult.ParseErr;
        }

        result = default;
        return ParamGetResult.Success;
    }

    private void Reset() => m_Data = null;
}
