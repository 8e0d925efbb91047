/*
 * Checks how UI bindings answer to values in a screen's data table. One test shows or hides an
 * object by two conditions, and the other lets a click write a value that a condition on the same
 * object watches. Bindings get their names and references before the screen opens, since opening
 * is what first applies them.
 */
using QaviBind;

namespace Tovan.UI.Tests;

public sealed class ConditionTests : FreshWorld
{
    [Fact]
    public void Conditions_hold_at_the_first_showing_too()
    {
        ScreenParts screen = new(new UIData("Level", new UIDataValueInt { Value = 7 }), new UIData("IsOpen", new UIDataValueBool { Value = true }));
        UIDataBindActive bind = screen.Add<UIDataBindActive>("Badge");
        bind.Data = "Level,IsOpen";
        // Both conditions must hold: at first 7 >= 5 and IsOpen is true. Level 4 alone hides the
        // badge, and 5 shows it again because GreatEqual includes the limit.
        bind.Datas =
        [
            new UIDataBoolRef { DataName = "Level", CompareMode = UICompareModeEnum.GreatEqual, ReferenceData = new UIDataValueInt { Value = 5 } },
            new UIDataBoolRef { DataName = "IsOpen", ReferenceData = new UIDataValueBool { Value = true } },
        ];
        screen.Open();
        Assert.True(bind.SceneObject.ActiveSelf);

        screen.Data.FindDataValue<UIDataValueInt>("Level")!.SetValue(4);
        Assert.False(bind.SceneObject.ActiveSelf);

        // Bound once more, it still answers once, and it does so while hidden.
        screen.Data.InitDataTable();
        screen.Data.FindDataValue<UIDataValueInt>("Level")!.SetValue(5);
        Assert.True(bind.SceneObject.ActiveSelf);
    }

    [Fact]
    public void A_click_writes_values_and_a_condition_on_them_ends()
    {
        ScreenParts screen = new(new UIData("Tab", new UIDataValueInt()));
        UIDataBindChange change = screen.Add<UIDataBindChange>("BtnTab");
        change.Data = "Tab";
        change.Datas = [new UIDataChangeRef { DataName = "Tab", ChangeData = new UIDataValueInt { Value = 2 } }];

        // It watches the very value that it writes.
        UIDataBindChangeCondition condition = change.SceneObject.AddComponent<UIDataBindChangeCondition>();
        condition.Data = "Tab";
        // Great is strict, so the condition turns true through the write of 2 itself.
        condition.Datas = [new UIDataBoolRef { DataName = "Tab", CompareMode = UICompareModeEnum.Great, ReferenceData = new UIDataValueInt() }];
        screen.Open();
        int told = 0;
        change.AddChangeAction(() => told++);

        ScreenParts.Click(change);

        Assert.Equal(2, screen.Data.FindDataValue<UIDataValueInt>("Tab")!.GetValue());
        // A count of one shows that the write, though watched by the condition beside it, sets off
        // no second round of the change.
        Assert.Equal(1, told);
    }
}
