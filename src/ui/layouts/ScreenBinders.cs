using QaviBind;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.UI.Layouts;

/// <summary>Puts the binders onto elements that <c>raises</c> and <c>shows</c> ask for.</summary>
internal static class ScreenBinders
{
    /// <summary>"EventZoom" or, on a button, "EventZoom true".</summary>
    public static void Raise(SceneObject control, string text)
    {
        string[] words = text.Split(' ', 2, StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        Type type = control.GetComponent<Slider>() is not null ? typeof(UIEventBindSlider)
            : control.GetComponent<ScrollBar>() is not null ? typeof(UIEventBindScrollbar)
            : control.GetComponent<Toggle>() is not null ? typeof(UIEventBindToggle)
            : control.GetComponent<DropDown>() is not null ? typeof(UIEventBindDropdown)
            : control.GetComponent<InputField>() is not null ? typeof(UIEventBindInputField)
            : words.Length < 2 ? typeof(UIEventBindClick)
            : bool.TryParse(words[1], out _) ? typeof(UIEventBindClickBool)
            : int.TryParse(words[1], out _) ? typeof(UIEventBindClickInt)
            : typeof(UIEventBindClickString);
        UIEventBind bind = Use<UIEventBind>(control, type);
        bind.EventName = words[0];
        switch (bind)
        {
            case UIEventBindClickBool click:
                click.ExtraParam = bool.Parse(words[1]);
                break;
            case UIEventBindClickInt click:
                click.ExtraParam = int.Parse(words[1], System.Globalization.CultureInfo.InvariantCulture);
                break;
            case UIEventBindClickString click:
                click.ExtraParam = words[1];
                break;
        }
    }

    /// <summary>One data value, or several with commas between them. A text may say how it writes numbers: "Progress 0%".</summary>
    public static void Show(SceneObject element, string text)
    {
        string[] words = text.Split(' ', 2, StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        Type type = element.GetComponent<Slider>() is not null ? typeof(UIDataBindSlider)
            : element.GetComponent<DropDown>() is not null ? typeof(UIDataBindDropdown)
            : element.GetComponent<Text>() is not null ? typeof(UIDataBindText)
            : element.GetComponent<Image>() is not { IsPictureOnly: true } ? typeof(UIDataBindAmount)
            : typeof(UIDataBindImage);
        UIDataBindSelectBase binder = Use<UIDataBindSelectBase>(element, type);
        binder.Data = words[0];
        if (binder is UIDataBindText label && words.Length > 1)
        {
            label.NumberPrecision = true;
            label.NumberPrecisionStr = words[1];
        }
    }

    /// <summary>What controls of this screen raise, as far as the table does not know it yet.</summary>
    public static void AddEvents(Transform under, UIBindEventTable table)
    {
        foreach (Component component in under.SceneObject.Components)
        {
            if (component is UIEventBind { EventName.Length: > 0 } bind && !table.EventDic.ContainsKey(bind.EventName) && bind.MakeEvent() is { } made)
            {
                table.EventDic[bind.EventName] = made;
            }
        }

        for (int i = 0; i < under.ChildCount; i++)
        {
            if (under.GetChild(i).SceneObject.GetComponent<UIBindEventTable>() is null)
            {
                AddEvents(under.GetChild(i), table);
            }
        }
    }

    /// <summary>A copy of a part may ask for another binder than the part itself.</summary>
    private static T Use<T>(SceneObject element, Type type)
        where T : Component
    {
        if (element.GetComponent<T>() is { } known)
        {
            if (known.GetType() == type)
            {
                return known;
            }

            EngineObject.DestroyNow(known);
        }

        return (T)element.AddComponent(type);
    }
}
