using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.GamingPeripheralSystem;

public partial class LoginCharacterCreationPanel
{
    /// <summary>One of several things of which one is chosen.</summary>
    private sealed class SelectItem
    {
        private readonly Image? _face;
        private readonly Image _mark;
        private Action<SelectItem>? _onClick;

        public SelectItem(Transform entry, int type)
        {
            Type = type;
            Rect = (RectTransform)entry;
            Button = entry.GetComponent<Button>()!;
            _face = entry.GetComponent<Image>();
            _mark = new SelectItemParts(entry).Select;
            Button.Clicked.Add(() => _onClick?.Invoke(this));
        }

        public int Type { get; }

        public RectTransform Rect { get; }

        public Button Button { get; }

        public void SetOnClick(Action<SelectItem> action) => _onClick = action;

        public void Mark(bool isChosen) => _mark.SceneObject.SetActive(isChosen);

        public void Show(Sprite? picture)
        {
            if (_face is not null && picture is not null)
            {
                _face.Sprite = picture;
            }
        }
    }
}
