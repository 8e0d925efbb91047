/*
 * Keeps the registered managers and calls them in each phase of a frame. Add awaits a manager's
 * start, if it has one, and only then enters it in the main list and in the update lists whose
 * interfaces it implements. The three update methods run their list through Call, which passes
 * over managers that are disposed or off. Disposed ones stay listed until the end of the next
 * Update, when CheckDisposed takes them out of all lists.
 */
using System.Diagnostics;
using System.Globalization;
using Tovan.Engine;

namespace QaviFramework;

public sealed partial class MgrCenter
{
    /// <summary>The lists of managers. Components are driven by the engine, so only plain objects are called from here.</summary>
    public sealed class MgrCore
    {
        /// <summary>
        /// In the order in which their starts finished, which can differ from the order of the
        /// calls to Add; Dispose goes through it backwards.
        /// </summary>
        private readonly List<IManager> m_MgrList = [];
        private readonly List<IManagerUpdate> m_MgrUpdateList = [];
        private readonly List<IManagerLateUpdate> m_MgrLateUpdateList = [];
        private readonly List<IManagerFixedUpdate> m_MgrFixedUpdateList = [];
        /// <summary>
        /// Managers whose start is still awaited. They are not in m_MgrList yet, so this set is
        /// what refuses a second Add in the meantime.
        /// </summary>
        private readonly HashSet<IManager> m_CacheInitMgr = [];

        /// <summary>
        /// True only when the manager is now listed. False means it was already listed, is still
        /// starting, or reported a failed start; an exception from the start goes on to the caller.
        /// </summary>
        public async GameTask<bool> Add(IManager manager)
        {
            string name = manager.GetType().Name;
            if (m_MgrList.Contains(manager))
            {
                Log.Error("已存在Mgr " + name + " 请勿重复注册");
                return false;
            }

            if (!m_CacheInitMgr.Add(manager))
            {
                Log.Error(name + " 请等待异步初始化中的管理器  请检查是否调用错误");
                return false;
            }

            try
            {
                // A manager without IManagerAsyncInit skips the wait and is listed before Add
                // returns to its caller.
                if (manager is IManagerAsyncInit slow && !await Start(slow, name))
                {
                    Log.Info("<color=red>MgrCenter: 管理器[<color=Brown>" + name + "</color>]初始化失败</color>");
                    return false;
                }
            }
            finally
            {
                // Also after a failure, so that the same manager can be tried again.
                m_CacheInitMgr.Remove(manager);
            }

            Log.Info("<color=navy>MgrCenter: 管理器[<color=Brown>" + name + "</color>]启动完毕</color>");
            m_MgrList.Add(manager);
            // Components are left out of the update lists only. They remain in m_MgrList, so
            // Dispose and CheckDisposed cover them too.
            if (manager is not DisposerMonoSingleton)
            {
                AddTo(m_MgrUpdateList, manager);
                AddTo(m_MgrLateUpdateList, manager);
                AddTo(m_MgrFixedUpdateList, manager);
            }

            return true;
        }

        /// <summary>Also lets go of those that were disposed.</summary>
        public void Update()
        {
            Call(m_MgrUpdateList, static m => m.ManagerUpdate());
            // After the pass, because taking entries out while Call walks the list by index would
            // make it skip the manager that moved into the gap.
            CheckDisposed();
        }

        public void LateUpdate() => Call(m_MgrLateUpdateList, static m => m.ManagerLateUpdate());

        public void FixedUpdate() => Call(m_MgrFixedUpdateList, static m => m.ManagerFixedUpdate());

        /// <summary>The last registered one ends first.</summary>
        public void Dispose()
        {
            Log.Info("<color=navy>MgrCenter: 关闭MgrCenter</color>");
            // Only disposes and leaves the lists filled; MgrCenter drops this object right
            // afterwards.
            for (int i = m_MgrList.Count - 1; i >= 0; i--)
            {
                m_MgrList[i].Dispose();
            }
        }

        internal void CheckDisposed()
        {
            // Backwards, so that a removal shifts only entries already checked: taking out index 2
            // moves the old 3 to 2, and the loop goes on with 1.
            for (int i = m_MgrList.Count - 1; i >= 0; i--)
            {
                if (m_MgrList[i].Disposed)
                {
                    Remove(m_MgrList[i]);
                }
            }
        }

        /// <summary>
        /// Takes the manager out of the lists without disposing it; null is ignored.
        /// </summary>
        internal void Remove(IManager? manager)
        {
            if (manager is null)
            {
                return;
            }

            Log.Info("<color=navy>MgrCenter: 管理器[<color=Brown>" + manager.GetType().Name + "</color>]移除</color>");
            m_MgrList.Remove(manager);
            RemoveFrom(m_MgrUpdateList, manager);
            RemoveFrom(m_MgrLateUpdateList, manager);
            RemoveFrom(m_MgrFixedUpdateList, manager);
        }

        /// <summary>
        /// Passes on the manager's own result and logs the time taken, waiting included, whether or
        /// not it succeeded.
        /// </summary>
        private static async GameTask<bool> Start(IManagerAsyncInit manager, string name)
        {
            long start = Stopwatch.GetTimestamp();
            bool isStarted = await manager.ManagerAsyncInit();
            long milliseconds = (long)Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            Log.Info(string.Format(CultureInfo.InvariantCulture, "<color=green>MgrCenter: 管理器[<color=Brown>{0}</color>]初始化耗时 {1} 毫秒</color>", name, milliseconds));
            return isStarted;
        }

        /// <summary>By index: a manager that registers another one meanwhile has it called in the same pass.</summary>
        private static void Call<T>(List<T> managers, Action<T> call)
            where T : IManager
        {
            for (int i = 0; i < managers.Count; i++)
            {
                T manager = managers[i];
                // Asked just before each call, so a manager that an earlier one disposed or
                // switched off in this pass is already left out.
                if (manager.Disposed || !manager.Enabled)
                {
                    continue;
                }

                try
                {
                    call(manager);
                }
                catch (Exception error)
                {
                    // The failure ends here, so the managers after it still get their call, and
                    // this one is called again in the next pass.
                    Log.Error("管理器=" + manager.GetType().Name + ", err=" + error.Message + error.StackTrace);
                }
            }
        }

        /// <summary>
        /// The type test decides: a manager with both IManagerUpdate and IManagerLateUpdate goes
        /// into both lists, one with neither into none.
        /// </summary>
        private static void AddTo<T>(List<T> list, IManager manager)
        {
            if (manager is T fitting)
            {
                list.Add(fitting);
            }
        }

        private static void RemoveFrom<T>(List<T> list, IManager manager)
        {
            if (manager is T fitting)
            {
                list.Remove(fitting);
            }
        }
    }
}
