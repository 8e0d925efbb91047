using System.Collections;

namespace QaviFramework;

/// <summary>The arguments of a window that was opened by name, read by their place. It goes back to a pool once the window is open: copy out what you need.</summary>
public sealed class ParamVo
{
    private static readonly SimplePool<ParamVo> g_cacheParam = new(5);

    public ParamVo()
    {
    }

    public ParamVo(object? data) => Data = data;

    /// <summary>One argument, or a list of them.</summary>
    public object? Data { get; set; }

    public static ParamVo Get(object? data)
    {
        ParamVo bag = g_cacheParam.Get();
        bag.Data = data;
        return bag;
    }

    /// <summary>Once for each <see cref="Get(object?)"/>.</summary>
    public static void Put(ParamVo? value)
    {
        if (value is not null)
        {
            value.Reset();
            g_cacheParam.Put(value);
        }
    }

    public void Reset() => Data = null;

    /// <summary>The argument, or the default when there is none of just this type. Numbers may also stand there as texts.</summary>
    public T? Get<T>(int index = 0, T? defaultValue = default)
    {
        Get(out T? value, index, defaultValue);
        return value;
    }

    public ParamGetResult Get<T>(out T? outResult, int index = 0, T? defaultValue = default)
    {
        outResult = defaultValue;
        if (Data is null)
        {
            return ParamGetResult.DataIsNull;
        }

        if (index < 0)
        {
            return ParamGetResult.IndexIsLess;
        }

        IList? list = Data as IList;
        if (index >= (list?.Count ?? 1))
        {
            return ParamGetResult.IndexIsOut;
        }

        object? item = list is null ? Data : list[index];
        if (item is string text && TypeExt.IsNumericType(typeof(T)))
        {
            if (!StrConv.ToNumber(text, out T? number))
            {
                return ParamGetResult.ParseErr;
            }

            outResult = number;
            return ParamGetResult.Success;
        }

        if (item is not T && (item is not null || default(T) is not null))
        {
            return ParamGetResult.ParseErr;
        }

        outResult = (T?)item;
        return ParamGetResult.Success;
    }
}
