namespace Corvel.QZB;

public class GalleryItemButton : UIButton
{
    public GalleryScrollDataCellItem? m_CellItem;
}
