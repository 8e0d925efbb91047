/*
 * Lets the player pick a language and restarts the game when it differs from the one in use.
 * CurrentLanguage holds just the pick: Initialize fills it, the buttons change it through Choose,
 * and Localisation stays untouched until Next. The close button therefore drops the pick.
 */
using I2.Loc;
using Tovan.Core.Extends;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Vantorra.Sdk;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>In which language?</summary>
public partial class LoginLocalizationPanel
{
    /// <summary>Each names itself in its own script.</summary>
    private static readonly (string Name, string Key)[] s_languages = [("English", "Localization_English"), ("Arabic", "Localization_Arabic")];

    private string CurrentLanguage = "";

    protected override void Initialize()
    {
        CurrentLanguage = Localisation.CurrentLanguage;
        Transform[] buttons = GridLayoutGroup.Transform.CopyChildren();
        for (int i = 0; i < buttons.Length; i++)
        {
            // Buttons beyond the table are hidden and get no handler: with five buttons and two
            // languages, the last three vanish.
            buttons[i].SceneObject.SetActive(i < s_languages.Length);
            if (i < s_languages.Length)
            {
                ChoiceParts choice = new(buttons[i]);
                (string name, string key) = s_languages[i];
                choice.Text.Value = Kernel.Inst.GetModule<ITranslateManager>()!.GetTranslation(key, name);
                choice.Button.Clicked.Add(() => Choose(name));
            }
        }

        // Marks the language in use; one missing from the table leaves the buttons unmarked, and
        // Next then just closes unless another is chosen.
        Choose(CurrentLanguage);
    }

    protected override void OnEventOnBtnCloseClickAction() => Close();

    /// <summary>The whole game starts anew in the other language.</summary>
    protected override void OnEventOnBtnNextClickAction()
    {
        if (Localisation.CurrentLanguage != CurrentLanguage)
        {
            Localisation.CurrentLanguage = CurrentLanguage;
            // Must come before RestartApp, so that the choice is stored when the game starts
            // again.
            I2LocalizeMgr.SaveDefaultLanguage(CurrentLanguage);
            SDKUtils.RestartApp();
        }

        Close();
    }

    private void Choose(string language)
    {
        CurrentLanguage = language;
        Transform[] buttons = GridLayoutGroup.Transform.CopyChildren();
        for (int i = 0; i < Math.Min(buttons.Length, s_languages.Length); i++)
        {
            new ChoiceParts(buttons[i]).Select.SetActive(s_languages[i].Name == language);
        }
    }
}
