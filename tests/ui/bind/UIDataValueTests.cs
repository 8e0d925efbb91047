using System.Numerics;
using QaviBind;

namespace Tovan.UI.Tests;

public sealed class UIDataValueTests : FreshWorld
{
    [Fact]
    public void Only_a_change_is_told_unless_it_is_forced()
    {
        UIDataValueInt coins = new();
        List<string> told = [];
        Action untyped = () => told.Add("changed");
        coins.AddValueChangeAction(untyped);
        coins.AddValueChangeAction(untyped);
        coins.AddValueChangeAction((now, old) => told.Add($"{old}>{now}"));

        Assert.True(coins.SetValue(5));
        Assert.False(coins.SetValue(5));
        Assert.True(coins.SetValue(5, force: true));
        Assert.True(coins.SetValue(6, notify: false));

        Assert.Equal(["changed", "0>5", "changed", "5>5", "changed"], told);
    }

    [Fact]
    public void Near_floats_are_no_change_and_lists_are_copied()
    {
        UIDataValueFloat speed = new() { Value = 1 };
        Assert.False(speed.SetValue(1.00005f));
        Assert.True(speed.SetValue(1.0002f));

        UIDataValueListInt seats = new();
        List<int> given = [1, 2];
        Assert.True(seats.SetValue(given));
        Assert.False(seats.SetValue([1, 2]));
        Assert.True(seats.SetValue([2, 1]));
        Assert.Equal([2, 1], seats.GetValue());
        Assert.Equal([1, 2], given);
    }

    [Fact]
    public void A_value_of_another_type_is_refused_and_logged()
    {
        using LogLines log = new();
        UIDataValueFloat speed = new() { Value = 3 };

        Assert.False(speed.SetValueFrom(new UIDataValueInt { Value = 8 }));
        Assert.Equal(7, ((UIDataValue)speed).GetValue(7));

        Assert.Equal(3, speed.GetValue());
        Assert.Equal(2, log.Errors.Count);
    }

    [Fact]
    public void Texts_of_values_are_the_same_in_every_country() => Assert.Equal(
        ["2.5", "X:1.5 Y:2", "RGBA(1.000, 1.000, 1.000, 1.000)", "", "True"],
        [new UIDataValueFloat { Value = 2.5f }.ToString(), new UIDataValueVector2 { Value = new Vector2(1.5f, 2) }.ToString(), new UIDataValueColor().ToString(), new UIDataValueString().ToString(), new UIDataValueBool { Value = true }.ToString()]);
}
