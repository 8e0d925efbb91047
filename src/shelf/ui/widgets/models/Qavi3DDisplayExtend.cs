/*
 * Shows models by resource name on one 3D display and keeps each model and its cameras for the
 * next time. Show makes a missing model at once, ShowAsync waits for it; both use the same pool
 * and end in the private Show, which finds the named camera inside the model and hands both to the
 * display.
 */
using Tovan.Engine;
using Tovan.Engine.Picture;

namespace QaviFramework;

/// <summary>Shows things by their names on a display. Each is made once and kept; a camera inside it tells how it is seen.</summary>
public sealed class Qavi3DDisplayExtend(UI3DDisplay? display)
{
    /// <summary>
    /// A failed load is kept too, as null, so the same name is neither loaded nor logged again.
    /// </summary>
    private readonly Dictionary<string, SceneObject?> m_ObjPool = [];
    /// <summary>
    /// Kept for each model apart, because two models may hold cameras of the same name.
    /// </summary>
    private readonly Dictionary<SceneObject, Dictionary<string, Camera?>> m_CameraPool = [];

    /// <summary>
    /// Gives back the model even when its camera is missing and the display was left as it was;
    /// null means no display or no model.
    /// </summary>
    public SceneObject? Show(string resName, string cameraName)
    {
        if (!HasDisplay())
        {
            return null;
        }

        if (!m_ObjPool.TryGetValue(resName, out SceneObject? shown))
        {
            m_ObjPool[resName] = shown = Checked(QaviFactory.InstantiateGameObject("", resName), resName);
        }

        Show(shown, cameraName);
        return shown;
    }

    public void ShowAsync(string resName, string cameraName) => LoadAndShow(resName, cameraName).Forget();

    private static SceneObject? Checked(SceneObject? made, string resName)
    {
        if (!made)
        {
            Log.Error("实例化失败 " + resName + "  请检查为何没有加载成功 是否配置");
        }

        return made;
    }

    private async GameTask LoadAndShow(string resName, string cameraName)
    {
        if (!HasDisplay())
        {
            return;
        }

        if (!m_ObjPool.TryGetValue(resName, out SceneObject? shown))
        {
            SceneObject? made = Checked(await QaviFactory.InstantiateGameObjectAsync("", resName), resName);

            // Somebody else may have been quicker.
            if (m_ObjPool.TryGetValue(resName, out shown) && shown)
            {
                // Two calls for one name can both miss the pool and both load. The one that ends
                // second finds a living model and destroys its own, so a single copy stays.
                made.SafeDestroySelf();
            }
            else
            {
                m_ObjPool[resName] = shown = made;
            }
        }

        Show(shown, cameraName);
    }

    /// <summary>
    /// Without a model or a camera the display goes on showing what it had.
    /// </summary>
    private void Show(SceneObject? shown, string cameraName)
    {
        if (shown && FindCamera(shown, cameraName) is { } camera)
        {
            display!.Show(shown, camera);
        }
    }

    private Camera? FindCamera(SceneObject shown, string cameraName)
    {
        if (!m_CameraPool.TryGetValue(shown, out Dictionary<string, Camera?>? cameras))
        {
            m_CameraPool[shown] = cameras = [];
        }

        if (!cameras.TryGetValue(cameraName, out Camera? camera))
        {
            Transform? place = shown.Transform.FindChildByName(cameraName);
            camera = place?.GetComponent<Camera>();
            // A missing camera is remembered as null, so its error is logged on the first search
            // alone.
            cameras[cameraName] = camera;
            if (place is null)
            {
                Log.Error(shown.Name + " 没有找到目标摄像机 " + cameraName + " 请检查");
            }
            else if (camera is null)
            {
                Log.Error(shown.Name + " 没有找到目标摄像机组件 " + cameraName + " 请检查");
            }
        }

        return camera;
    }

    private bool HasDisplay()
    {
        if (!display)
        {
            Log.Error("没有3D显示组件");
        }

        return display;
    }
}
