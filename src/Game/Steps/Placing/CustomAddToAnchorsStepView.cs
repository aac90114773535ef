namespace Corvel.QZB;

public class CustomAddToAnchorsStepView : AddToAnchorsStepView;
