// Flow task nodes
export const getFlow_curr = '/task/getCurrentFlowNode'
export const transferTask_sub = '/task/transferTask'
