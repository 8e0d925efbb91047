using cfg;
using QaviFramework;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Another car, while the one in the light stays in view.</summary>
public partial class GarageChangeCarPanel
{
    /// <summary>Canvas units.</summary>
    private const float OptionHeight = 64;

    private static readonly Colour s_chosen = Colour.Parse("#33322E");
    private static readonly Colour s_others = Colour.Parse("#EFEEEC");

    private List<CarType> GarageMenuTypes = [];
    private List<CarGarageCarInfo> m_CarGarages = [];
    private Transform? LastDropdownList;
    private int selectCarID;

    private static CarGarageModule Garage => GamingPeripheralSystem.Instance.GetModule<CarGarageModule>()!;

    protected override void Initialize()
    {
        GarageMenuTypes = GarageUtils.TypesOf(Kernel.Inst.GetModule<IGameplayConfig>()!.CarConfigs.DataList);
        TovanDropDownList.SetOptions(GarageMenuTypes.Select(static type => new DropDownOption { Text = GarageUtils.GetCarTypeName(type), Icon = GarageUtils.GetCarTypeSprite(type) }));
        TovanDropDownList.SetSilently(GarageMenuTypes.IndexOf(Garage.CurrentCarType));
        TovanDropDownList.Changed.Add(OnDropDownValueChangd);
        Librarys.Init(0, OnRefreshCarItem);
    }

    /// <param name="param">The car that the page below shows.</param>
    protected override GameTask<bool> OnOpen(ParamVo param)
    {
        selectCarID = param.Get<int>();
        return base.OnOpen(param);
    }

    protected override void Start() => InitGarageCars();

    protected override void OnUpdate(float dt) => RefreshTovanDropDownList();

    protected override void OnEventOnBtnCloseClickAction() => Close();

    private void OnDropDownValueChangd(int position)
    {
        Garage.CurrentCarType = GarageMenuTypes[position];
        InitGarageCars();
    }

    private void InitGarageCars()
    {
        m_CarGarages = Garage.GetCurrentGarageCarCarList();
        Librarys.SetCount(m_CarGarages.Count);
        Librarys.Redraw();
    }

    private ListRow? OnRefreshCarItem(RecycledGrid grid, int itemIndex, int row, int column)
    {
        ListRow? cell = GarageCarItem.MakeRow(grid, m_CarGarages, itemIndex, OnClickItem);
        (cell?.UserObject as GarageCarItem)?.ShowSelect(m_CarGarages[itemIndex].CarId == selectCarID);
        return cell;
    }

    private void OnClickItem(GarageCarItem card)
    {
        selectCarID = card.carGarageCarInfoModelData!.CarId;
        Librarys.Redraw();
        Close();
        Kernel.Event.Invoke(EventName.GarageChangeCar, selectCarID);
    }

    /// <summary>Each opening makes a new list, which takes the garage's colours once.</summary>
    private void RefreshTovanDropDownList()
    {
        if (!TovanDropDownList.IsOpen || TovanDropDownList.Transform.Find(DropDown.ListName) is not RectTransform list || list == LastDropdownList)
        {
            return;
        }

        LastDropdownList = list;
        list.Height = Math.Max(list.Height, OptionHeight * GarageMenuTypes.Count);
        int option = 0;
        foreach (Text name in list.SceneObject.GetComponentsInChildren<Text>().Where(static text => text.Name == "OptionName"))
        {
            bool isChosen = option++ == TovanDropDownList.Value;
            name.Colour = isChosen ? s_chosen : s_others;
            foreach (Image icon in name.SceneObject.GetComponentsInChildren<Image>())
            {
                icon.Colour = name.Colour;
            }

            // Dark letters need a light row.
            if (isChosen && name.Transform.Parent!.GetComponent<Graphic>() is { } row)
            {
                row.Colour = s_others;
            }
        }
    }
}
